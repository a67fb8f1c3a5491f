using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>A character in the scene. Its model comes later, or never when it can't be built.</summary>
sealed class SelectActor(LobbyCharacter character, LobbyScenePlace place, bool female)
{
    const uint SitDown = 13, Seated = 14, StandUp = 15;
    const float NameSeconds = 0.5f;

    /// <summary>Of those who wait to be deleted; 255 is solid.</summary>
    const byte WaitingOpacity = 204;

    LobbyModelAlpha? fade;
    bool namesItself;

    /// <summary>When the motion below follows a one-shot one; −1 when none does.</summary>
    double nextAt = -1;
    uint next;

    public LobbyCharacter Character { get; set; } = character;
    public LobbyScenePlace Place => place;
    public bool Female => female;
    public ZyrModel? Model { get; private set; }

    /// <summary>Where a tap means it, in the world.</summary>
    public Bounds Bounds { get; private set; }
    public LobbyBlendByte Alpha { get; } = new();
    public LobbyBlendByte NameAlpha { get; } = new();
    public LobbyNameLabel? Label { get; set; }

    public void Take(ZyrModel model, Bounds bounds)
    {
        (Model, Bounds, fade) = (model, bounds, new(model));
        Alpha.Reset(0);
        NameAlpha.Reset(0);
        fade.Apply(0);
        FadeIn();
    }

    /// <summary>Those who wait to be deleted sit.</summary>
    public void Rest(ZyrModel model) => model.Play(Character.IsDeleting ? Seated : ZyrAnimationType.Stand, loop: true);

    public void FadeIn() => Alpha.Set(Character.IsDeleting ? WaitingOpacity : byte.MaxValue, 1);

    public void Reappear()
    {
        Alpha.Reset(0);
        FadeIn();
    }

    public void Step(float seconds)
    {
        Alpha.Advance(seconds);
        NameAlpha.Advance(seconds);
        if (!Model.Lives())
            return;
        if (nextAt >= 0 && Clock.UnscaledTime >= nextAt)
        {
            nextAt = -1;
            Model.Play(next, loop: true);
        }
        fade!.Apply(Alpha.Value);
        Model.Animator?.Speed = Alpha.Value > 0 ? 1 : 0;
    }

    public void ShowName(bool show)
    {
        if (show == namesItself)
            return;
        namesItself = show;
        var target = show ? byte.MaxValue : (byte)0;
        NameAlpha.Set(target, Math.Abs(target - NameAlpha.Value) / 255f * NameSeconds);
    }

    /// <summary>Sits down or stands up, and stays so.</summary>
    public void Turn(bool sitsDown)
    {
        var (once, loop) = sitsDown ? (SitDown, Seated) : (StandUp, ZyrAnimationType.Stand);
        nextAt = -1;
        if (!Model.Lives())
            return;
        if (Model.FindClip(once, Model.WeaponGroup ?? ZyrModel.DefaultGroup) is { } clip && Model.Play(once, loop: false))
            (nextAt, next) = (Clock.UnscaledTime + Math.Max(clip.DurationMs / 1000.0, 0.1), loop);
        else
            Model.Play(loop, loop: true);
    }

    public void Release()
    {
        fade?.Dispose();
        Label?.Destroy();
        if (Model.Lives())
            Model.Owner.Destroy();
    }
}
