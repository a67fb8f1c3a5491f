using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// Finds out which lights are in sight: about twice a second a point before each is compared with the depth of the scene.
/// The answers come some frames later, and nobody waits for them.
/// </summary>
public static class ZyrEffectProbes
{
    public const int MaxProbes = 64;
    public const float ReadbackTimeout = 1;
    public const string ShaderResource = "ZyrEffectProbes";

    static readonly PropertyName ProbesName = "_ZyrFxProbes", DepthSizeName = "_ZyrFxDepthSize";

    static readonly Vector4[] Probes = new Vector4[MaxProbes];
    static readonly ZyrEffect?[] Owners = new ZyrEffect?[MaxProbes], Pending = new ZyrEffect?[MaxProbes];
    static readonly LightEffectClock LightClock = new();
    static int count, frame = -1;
    static bool queries;
    static Camera? camera;

    static ProbePass? pass;
    static bool failed, subscribed;

    // The question that is under way; older ones are no longer listened to.
    static int request, pendingCount;
    static double askedAt;

    static ZyrEffectProbes() => Gpu.Stopping += static () => (pass, failed, request) = (null, false, 0);

    /// <summary>The player's choice; without it lights are hidden like everything else, pixel by pixel.</summary>
    public static bool On { get; set; } = true;

    /// <summary>Prepares everything when first asked; a failure holds for the rest of the run.</summary>
    public static bool Available
    {
        get
        {
            if (pass != null || failed)
                return !failed;
            try
            {
                if (Shader.Get(ShaderResource) is { IsSupported: true } shader)
                    pass = new(shader);
                else
                    Log.Warning("[ZyrMobile] the light effects' probe shader is unavailable: the objects' light effects are drawn with the Z test");
            }
            catch (Exception failure)
            {
                Log.Warning("[ZyrMobile] the light effects' probes are unavailable: " + failure.Message);
            }
            failed = pass == null;
            if (!subscribed)
                Cameras.Beginning += Begin;
            subscribed = true;
            return !failed;
        }
    }

    /// <summary>Whether lights ask in this frame. The first call of a frame begins its list of probes.</summary>
    public static bool QueryFrame()
    {
        if (frame == Clock.Frame)
            return queries;
        frame = Clock.Frame;
        Forget();
        if (request != 0 && Clock.Real - askedAt > ReadbackTimeout)
            request = 0;
        return queries = LightClock.Frame(Clock.DeltaMs);
    }

    /// <summary>Asks for a light whether a point of the world is in sight. False when there is no room this time.</summary>
    public static bool Add(ZyrEffect? owner, Camera? seenBy, Vector3 point)
    {
        if (!owner.Lives() || !seenBy.Lives() || !QueryFrame() || request != 0 || count == MaxProbes || !Available || (camera ??= seenBy) != seenBy)
            return false;
        var view = seenBy.ToViewport(point);
        var inside = view.Z > seenBy.Near && view.Z < seenBy.Far && view is { X: >= 0 and <= 1, Y: >= 0 and <= 1 };
        (Probes[count], Owners[count]) = (new(view, inside ? 1 : 0), owner);
        count++;
        return true;
    }

    static void Begin(Camera beginning)
    {
        if (pass != null && count > 0 && request == 0 && beginning == camera)
            beginning.Add(pass);
    }

    static void Answer(int answered, ReadOnlySpan<byte> pixels)
    {
        if (answered != request)
            return;
        request = 0;
        for (var i = 0; i < pendingCount; i++)
            if (Pending[i] is { Gone: false } owner)
                owner.ProbeAnswered(pixels[i * 4] >= 128);
        Array.Clear(Pending);
    }

    static void Forget()
    {
        (count, camera) = (0, null);
        Array.Clear(Owners);
    }

    /// <summary>Compares all probes with the scene's depth, one pixel for each.</summary>
    sealed class ProbePass(Shader shader) : CameraPass(PassStage.BeforePostProcessing, PassOrder.EffectProbes)
    {
        readonly Material material = new(shader, "light effect probes");
        readonly RenderTarget target = new("light effect probes", MaxProbes, 1, depth: false, GpuFilter.Point);

        protected override void Draw(CameraPicture picture)
        {
            if (count == 0 || request != 0)
                return;
            material.Values.Set(ProbesName, Probes);
            material.Set(DepthSizeName, new Vector4(picture.Depth.Width, picture.Depth.Height, count, 0));
            Engine.Drawing.Draw.Fill(target, material, 0, picture.Depth);
            (request, askedAt, pendingCount) = (Readback.Ask(target, Answer), Clock.Real, count);
            Owners.CopyTo(Pending, 0);
            Forget();
        }
    }
}
