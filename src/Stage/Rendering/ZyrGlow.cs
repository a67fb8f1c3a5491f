/*
 * Adds a glow to one camera's picture. Attach puts the component on the camera's owner, or finds
 * it there, and Made builds the pass if the shader is supported. While enabled, the component
 * answers Cameras.Beginning by handing its pass to its own camera. The pass fills two small
 * targets in turn and composes the result into the picture.
 */
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Lets what is bright in a camera's picture shine over its borders.</summary>
public sealed class ZyrGlow : Component
{
    /// <summary>Pixels on each side of the picture that is spread, whatever the window's size.</summary>
    public const int TargetSize = 512;

    const string ShaderName = "Hidden/ZyrMobile/Glow";

    Camera camera = null!;
    GlowPass? pass;

    /// <summary>The player's choice. The world's light is set for it.</summary>
    public static bool On { get; set; } = true;

    /// <summary>False when the device can't do it.</summary>
    public static bool Attach(Camera? camera) =>
        camera.Lives() && (camera.Owner.Get<ZyrGlow>() ?? camera.Owner.Add<ZyrGlow>(made => made.camera = camera)).pass != null;

    protected override void Made()
    {
        // A failure here leaves pass null, so Attach answers false and Begin adds nothing.
        try
        {
            if (Shader.Get(ShaderName) is { IsSupported: true } shader)
                pass = new(shader);
            else
                Log.Warning("[ZyrMobile] glow shader unavailable; the world is drawn without glow");
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] the world is drawn without glow: {failure.Message}");
        }
    }

    protected override void Enabled() => Cameras.Beginning += Begin;

    protected override void Disabled() => Cameras.Beginning -= Begin;

    protected override void Destroyed() => pass?.Free();

    void Begin(Camera beginning)
    {
        // On is read at each beginning, so the player's choice takes effect without attaching
        // anew.
        if (On && pass != null && beginning == camera)
            camera.Add(pass);
    }

    sealed class GlowPass(Shader shader) : CameraPass(PassStage.BeforePostProcessing, PassOrder.Glow)
    {
        /// <summary>
        /// Indexes into the shader's passes; they must match its order.
        /// </summary>
        const int PassDown = 0, PassAcross = 1, PassDownward = 2, PassCompose = 3;

        static readonly PropertyName GlowTex = "_ZyrGlowTex";

        readonly Material material = new(shader, "glow");
        readonly RenderTarget bright = new("glow", TargetSize, TargetSize, depth: false), spread = new("glow spread", TargetSize, TargetSize, depth: false);

        public void Free()
        {
            material.Destroy();
            bright.Destroy();
            spread.Destroy();
        }

        protected override void Draw(CameraPicture picture)
        {
            Engine.Drawing.Draw.Fill(bright, material, PassDown, picture.Color);
            Engine.Drawing.Draw.Fill(spread, material, PassAcross, bright.Color);
            // The first content of bright has gone into spread by now, so bright can be written
            // again; no step reads the target it fills.
            Engine.Drawing.Draw.Fill(bright, material, PassDownward, spread.Color);
            material.Set(GlowTex, bright.Color);
            picture.Replace(material, PassCompose);
        }
    }
}
