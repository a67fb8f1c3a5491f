using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>
/// Shadows in the shape of bodies: each one is drawn small, as the light sees it, and that picture is laid onto the ground
/// behind it.
/// </summary>
public sealed class ZyrShadowDetail
{
    public const string ShaderResource = "ZyrShadowDetail";
    /// <summary>How far off bodies have a shadow, in world units.</summary>
    public const float Reach = 300;

    const int Slots = ZyrCharacterShadows.MaxDiscs, PassSilhouette = 0, PassShrink = 1;
    /// <summary>Pixels on each side: of a body's picture, of the smaller one, and of what is drawn into that.</summary>
    const int TargetSize = 96, TextureSize = 32, PictureSize = 29;
    const int PictureX = 1, PictureY = 2;
    const float Strength = 150 / 255f, FadeStart = 12, FadeRate = 9 / 255f, Margin = 10, MostHeight = 2000;
    const int MostCells = 5;

    static readonly PropertyName VpName = "_ZyrShadowVP";
    /// <summary>Toward the light.</summary>
    static readonly Vector3 light = new(0.70710677f, 0.70710677f, 0);
    static readonly Matrix4x4 clipToPicture = Matrix4x4.CreateScale(PictureSize / 2f / TextureSize, PictureSize / 2f / TextureSize, 1) *
        Matrix4x4.CreateTranslation((PictureX + PictureSize / 2f) / TextureSize, (PictureY + PictureSize / 2f) / TextureSize, 0);

    readonly Slot?[] slots = new Slot?[Slots];
    Material? material, ground;
    // Those of all slots, side by side.
    RenderTarget? pictures;
    bool failed;
    int count;

    public ZyrShadowDetail() => Pass = new PicturePass(this);

    /// <summary>The ground's height below or above a point, null where there is none; the world tells it. For all that lies on the ground.</summary>
    public static Func<Vector3, float?>? TerrainHeight { get; set; }

    public static Shader Shader => Shader.Get(ShaderResource);

    public CameraPass Pass { get; }
    public bool HasWork => count > 0;

    public void Idle() => count = 0;

    /// <summary>False when the device can't do it, also later.</summary>
    public bool Prepare()
    {
        if (material != null || failed)
            return !failed;
        if (!Shader.IsSupported || !GroundShadow.Shader.IsSupported)
        {
            failed = true;
            Log.Warning("[ZyrMobile] the Detail shadow shader is unavailable: Detail draws the circles");
            return false;
        }
        try
        {
            for (var i = 0; i < Slots; i++)
                slots[i] = new(i);
            pictures = new("detail shadow pictures", Slots * TextureSize, TextureSize, depth: false);
            // Their borders stay clear from now on.
            pictures.Begin(clear: Vector4.Zero);
            ground = new(GroundShadow.Shader, "detail shadow ground");
            ground.Set("_MainTex", pictures.Color);
            ground.Set("_ZyrShadowPictures", Slots);
            material = new(Shader, "detail shadow");
        }
        catch (Exception failure)
        {
            failed = true;
            Release();
            Log.Warning($"[ZyrMobile] the Detail shadow targets could not be made: Detail draws the circles ({failure.Message})");
        }
        return !failed;
    }

    internal void Draw(List<(ZyrEntity Entity, ZyrOptionRuntime.EntityState State, float Distance)> nearest)
    {
        foreach (var (entity, state, _) in nearest)
        {
            var number = count;
            var slot = slots[number]!;
            slot.Parts.Clear();
            foreach (var part in state.Parts)
                if (part.Lives() && part.Runs && !part.Hidden)
                    slot.Parts.Add(part);
            if (slot.Parts.Count == 0)
                continue;
            count++;
            var (at, height) = (entity.Position, Math.Min(state.BodyHeight, MostHeight) + Margin);
            slot.ToClip = View(at, height);
            // Toward the light nothing is in shadow; on the other side it ends where it has faded.
            var sides = Math.Min((int)(height / 2 / MapConstants.CellSize) + 1, MostCells);
            if (slot.Ground.Lay(at, left: 2, right: 0, sides))
                slot.Ground.Draw(ground!, slot.ToClip * clipToPicture, new(Strength, at.X - FadeStart, FadeRate), number);
        }
    }

    public void Release()
    {
        count = 0;
        if (material == null && slots[0] == null)
            return;
        foreach (var slot in slots)
            slot?.Free();
        Array.Clear(slots);
        material?.Destroy();
        ground?.Destroy();
        pictures?.Destroy();
        (material, ground, pictures) = (null, null, null);
    }

    /// <summary>How the light sees a body that stands there.</summary>
    static Matrix4x4 View(Vector3 at, float height)
    {
        var eye = at + light * height + new Vector3(0, height / 2, 0);
        var turn = Space.LookAlong(at + new Vector3(0, height / 3, 0) - eye);
        return Space.Inverse(Space.Place(eye, turn, Vector3.One)) * Matrix4x4.CreateScale(2 / height, 2 / height, 1 / (4 * height));
    }

    void DrawPictures()
    {
        for (var i = 0; i < count; i++)
        {
            var slot = slots[i]!;
            slot.Large.Begin(clear: Vector4.Zero, (1, 1, TargetSize - 2, TargetSize - 2));
            material!.Set(VpName, slot.ToClip);
            Engine.Drawing.Draw.Now(slot.Parts, material, PassSilhouette);
            Engine.Drawing.Draw.Fill(pictures, material, PassShrink, slot.Large.Color, (i * TextureSize + PictureX, PictureY, PictureSize, PictureSize));
        }
    }

    sealed class Slot(int number)
    {
        public RenderTarget Large { get; } = new($"detail shadow {number}", TargetSize, TargetSize, depth: false);
        public GroundShadow Ground { get; } = new();
        public List<Renderer> Parts { get; } = new(16);
        public Matrix4x4 ToClip { get; set; }

        public void Free()
        {
            Large.Destroy();
            Ground.Free();
        }
    }

    sealed class PicturePass(ZyrShadowDetail owner) : CameraPass(PassStage.BeforeOpaque)
    {
        protected override void Draw(CameraPicture picture) => owner.DrawPictures();
    }
}
