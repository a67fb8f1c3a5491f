/*
 * Turns a chosen body into a posed model drawn into a picture. Show only records the wanted look
 * and starts reading its files; LateUpdate builds the model once that task has completed, so a
 * newer Show replaces a look that was not built yet. Shape sets the targets towards which height
 * and volume blend, and LateUpdate applies them together with the turn while the picture is drawn.
 * Made creates the picture that the other methods use, so it has to run before them.
 */
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows the body that the player chooses, and grows and thickens with his choice.</summary>
[UpdateOrder(late: FrameOrder.Preview)]
public sealed class SkinChangePreview : Component
{
    const float Distance = 40, EyeHeight = 9, BlendSeconds = 1;
    const int MostSide = 512;
    const float TurnSpeed = ZyrCharacterPreview.TurnSpeed;

    readonly LinearBlend height = new(1, BlendSeconds), volume = new(BodyShape.NeutralVolume, BlendSeconds);
    Picture shown = null!;
    ModelPicture picture = null!;
    ActorLook? wanted;
    Task? reading;
    float yaw;

    public GameData? Data { get; set; }
    public PcHoldButton? TurnLeft { get; set; }
    public PcHoldButton? TurnRight { get; set; }

    /// <summary>Shows another body as soon as its files are read.</summary>
    /// <param name="refObjId">0 for none.</param>
    public void Show(uint refObjId, IReadOnlyCollection<uint> equipment, IReadOnlyCollection<uint> avatars)
    {
        wanted = new(refObjId, equipment, avatars);
        // Without data or a body the task counts as completed at once, so the next LateUpdate runs
        // Build with nothing to build and the picture is emptied.
        reading = Data == null || refObjId == 0 ? Task.CompletedTask : ZyrActors.PrefetchAsync(Data, refObjId, equipment, avatars);
    }

    public void Clear()
    {
        (wanted, reading) = (null, null);
        picture.SetModel(null);
    }

    /// <param name="scale">Height and volume as the server writes them.</param>
    public void Shape(byte scale)
    {
        height.Aim(BodyShape.HeightOfStep(Net.SkinChange.HeightOf(scale)));
        volume.Aim(Net.SkinChange.VolumeOf(scale));
    }

    public void ResetTurn() => yaw = 0;

    protected override void Made()
    {
        shown = Owner.Add<Picture>(static picture => (picture.TakesTouches, picture.IsEnabled) = (false, false));
        picture = new("Skin change preview", null) { Camera = { Near = 1, Far = 1000 } };
    }

    protected override void LateUpdate()
    {
        // IsCompleted is also true for a read that failed, so Build is tried then too. Both fields
        // are cleared first, so one request is built once.
        if (wanted is { } look && reading is { IsCompleted: true })
        {
            (wanted, reading) = (null, null);
            Build(look);
        }
        // When Fill returns false the method stops early, so neither the blends nor the turn
        // advance while nothing is drawn.
        var isDrawn = picture.Fill(shown, MostSide, MostSide);
        picture.Camera.IsEnabled = isDrawn;
        if (!isDrawn)
            return;
        picture.Update();
        var seconds = Clock.UnscaledDelta;
        // Holding both buttons gives 1 - 1 = 0, so the body stands still.
        yaw += ((TurnRight is { Held: true } ? 1 : 0) - (TurnLeft is { Held: true } ? 1 : 0)) * TurnSpeed * seconds;
        // The single | steps both blends. With || the volume would not be stepped in a frame in
        // which the height's Step returns true.
        if (height.Step(seconds) | volume.Step(seconds))
            ZyrBodyShape.ApplyVolume(picture.Model, volume.Current, force: true);
        picture.Model!.Transform.SetLocal(picture.Stage, Space.Turn(0, -yaw, 0), new(height.Current));
        picture.Look(new(0, EyeHeight, -Distance), new(0, EyeHeight, 0));
    }

    protected override void Disabled()
    {
        if (picture.Camera.Lives())
            picture.Camera.IsEnabled = false;
    }

    protected override void Destroyed() => picture.Dispose();

    void Build(ActorLook look)
    {
        ZyrModel? model = null;
        try
        {
            // A failure here leaves model null, so the picture is emptied instead of keeping the
            // body before.
            if (Data != null && look.RefObjId != 0)
                model = ZyrActors.BuildCharacter(Data, look);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] skin change preview: {failure.Message}");
        }
        picture.SetModel(model);
        model?.Play(ZyrAnimationType.Stand, loop: true);
        // LateUpdate applies the volume only when a Step returns true, so a new model has to get
        // the current one here.
        ZyrBodyShape.ApplyVolume(model, volume.Current, force: true);
    }
}
