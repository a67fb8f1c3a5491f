using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Draws brightness, the sun's flare and the pictures of shadows into one camera's picture; each only while it has work.</summary>
public sealed class ZyrOptionPasses
{
    public const string ShaderResource = "ZyrOptionPasses";

    const int PassBrightness = 0, PassProbe = 1;

    readonly ZyrLensFlare flare;
    readonly ZyrShadowDetail detail;
    readonly Material? material;
    readonly BrightnessPass? brightness;
    readonly ProbePass? probe;
    readonly FlarePass? draw;
    Camera? camera;

    public ZyrOptionPasses(ZyrLensFlare flare, ZyrShadowDetail detail)
    {
        (this.flare, this.detail) = (flare, detail);
        if (Shader is not { } shader)
            return;
        material = new(shader, "option passes");
        (brightness, draw) = (new(material), new(flare));
        try
        {
            probe = new(material, flare);
        }
        catch (Exception failure)
        {
            Log.Warning("[ZyrMobile] the lens flare's depth probes are unavailable, colliders answer instead: " + failure.Message);
        }
    }

    /// <summary>Null, with one line in the log, where the device can't do it.</summary>
    public static Shader? Shader
    {
        get
        {
            if (field != null || hasLooked)
                return field;
            hasLooked = true;
            if (Shader.Get(ShaderResource) is { IsSupported: true } found)
                return field = found;
            Log.Warning("[ZyrMobile] the option passes' shader is unavailable: no brightness ramp, no lens flare");
            return null;
        }
    }
    static bool hasLooked;

    /// <summary>Some camera's pictures are worked on.</summary>
    public bool Bound { get; private set; }

    /// <summary>The scene's depth tells whether the sun is in sight.</summary>
    public bool GpuProbes => probe != null;

    public void Bind(Camera? next)
    {
        camera = next;
        var binds = next != null && material != null;
        if (binds == Bound)
            return;
        Bound = binds;
        if (binds)
            Cameras.Beginning += Begin;
        else
            Cameras.Beginning -= Begin;
    }

    public void Release()
    {
        Bind(null);
        probe?.Free();
        material?.Destroy();
    }

    void Begin(Camera beginning)
    {
        if (beginning != camera)
            return;
        if (detail.HasWork)
            camera.Add(detail.Pass);
        if (flare.WantsProbe && probe != null)
            camera.Add(probe);
        if (flare.WantsDraw)
            camera.Add(draw!);
        if (ZyrBrightness.Active)
            camera.Add(brightness!);
    }

    sealed class BrightnessPass(Material material) : CameraPass(PassStage.AfterPostProcessing)
    {
        static readonly PropertyName Ramp = "_ZyrRamp";

        protected override void Draw(CameraPicture picture)
        {
            material.Set(Ramp, ZyrBrightness.Ramp);
            picture.Replace(material, PassBrightness);
        }
    }

    sealed class ProbePass(Material material, ZyrLensFlare flare) : CameraPass(PassStage.BeforePostProcessing, PassOrder.FlareProbes)
    {
        static readonly PropertyName Probes = "_ZyrProbes", DepthSize = "_ZyrDepthSize";

        readonly RenderTarget target = new("lens flare probes", ZyrLensFlare.Probes, 1, depth: false);

        public void Free() => target.Destroy();

        protected override void Draw(CameraPicture picture)
        {
            material.Values.Set(Probes, flare.ProbeData);
            material.Set(DepthSize, new Vector4(picture.Depth.Width, picture.Depth.Height, 0, 0));
            Engine.Drawing.Draw.Fill(target, material, PassProbe, picture.Depth);
            flare.ProbeRequested(Readback.Ask(target, flare.Answer));
        }
    }

    sealed class FlarePass(ZyrLensFlare flare) : CameraPass(PassStage.BeforePostProcessing, PassOrder.Flare)
    {
        protected override void Draw(CameraPicture picture) => flare.Render(picture);
    }
}
