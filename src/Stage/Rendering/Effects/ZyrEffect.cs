using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>An effect that plays in the scene. All settings can be made in the frame that starts it.</summary>
[UpdateOrder(late: FrameOrder.Effects)]
public sealed partial class ZyrEffect : Component
{
    const float ShortestFade = 0.001f, LongestFade = 60;

    static readonly HashSet<ZyrEffect> Live = [];
    static readonly Stack<EffectInstance> SpareElements = [];
    static readonly EffectClock SharedClock = new();
    static int clockFrame = -1;

    EffectSimulation? simulation;
    float fadeRate;
    bool endsAfterFade, released;

    // The space of the elements: where the effect began, with the world's axes.
    Vector3 origin, rootAt;
    Quaternion rootTurn;
    float simScale;
    bool isPlaced, wasFollowing;

    /// <summary>Effects that show only then are drawn now.</summary>
    public static bool Night { get; set; }

    /// <summary>How many effects are drawn when frames take too long.</summary>
    public static EffectDrawBudget DrawBudget { get; } = new();

    public static int LiveCount => Live.Count;

    public ZyrEffectAsset? Asset { get; private set; }
    /// <summary>Whether it begins again when its time is over.</summary>
    public bool Loop { get; set; }
    /// <summary>Of all its elements, 0 to 1.</summary>
    public float Opacity { get; set; } = 1;
    /// <summary>How near the camera must be; it doesn't count for characters, lights and what has a draw owner.</summary>
    public float DrawDistance { get; set; } = 700;
    /// <summary>Keeps it from being drawn; it goes on.</summary>
    public bool Hidden { get; set; }
    /// <summary>Not 0 for lights, whose visibility is probed: 1 more than the distance before the light that must be in sight.</summary>
    public byte Probe { get; set; }
    /// <summary>Hidden, and standing still, while this is out of view.</summary>
    public SceneObject? DrawOwner { get; set; }
    /// <summary>The box in the world round that, in place of what it shows.</summary>
    public Bounds? DrawOwnerBox { get; set; }
    /// <summary>Hidden, and standing still, by day.</summary>
    public bool NightOnly { get; set; }
    /// <summary>Its elements are born there instead of where the effect is.</summary>
    public SceneObject? Follow { get; set; }
    /// <summary>How it is turned in the world, whatever it follows.</summary>
    public Quaternion? WorldTurn { get; set; }
    /// <summary>Ends with a teleport even if it hangs from something that stays.</summary>
    public bool DiesWithWorld { get; set; }
    /// <summary>Seconds before it begins.</summary>
    public float StartDelay { get; set; }
    /// <summary>When it is over it rests, unseen, until it is played <see cref="Again"/>.</summary>
    public bool Stays { get; set; }
    public bool Rests { get; private set; }
    /// <summary>Called once when the effect has ended by itself.</summary>
    public Action? Ended { get; set; }
    /// <summary>For whom it is drawn: the main camera, unless another is set.</summary>
    public Camera? Camera { get; set; }

    /// <summary>At the top of the scene, released, or said to go with the world.</summary>
    public bool WorldOwned => Owner.Parent == null || released || DiesWithWorld;

    /// <summary>Starts an effect of the Particles archive; null when it can't be read.</summary>
    /// <param name="loopFromRoot">Each round of a loop begins with nothing; else the first elements stay.</param>
    public static ZyrEffect? Play(string path, SceneObject? parent, Vector3 localPosition, float scale, bool loop, bool loopFromRoot)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Effect);
        using var building = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Effects);
        if (ZyrEffectAsset.Get(path) is not { } asset)
            return null;
        var place = new SceneObject(asset.ObjectName, parent);
        place.Transform.SetLocal(localPosition, Quaternion.Identity, new(scale * asset.Effect.GlobalScale));
        return place.Add<ZyrEffect, (ZyrEffectAsset Asset, bool Loops, bool FromRoot)>((asset, loop, loopFromRoot), static (effect, with) =>
        {
            (effect.Asset, effect.Loop) = (with.Asset, with.Loops);
            effect.simulation = new(with.Asset.Effect, with.Loops, 0, SpareElements) { LoopFromRoot = with.FromRoot };
        });
    }

    /// <summary>Destroys what belongs to the world that is left.</summary>
    /// <returns>How many effects went.</returns>
    public static int DropWorld()
    {
        var dropped = 0;
        foreach (var effect in Live)
            if (!effect.Gone && effect.WorldOwned)
            {
                effect.Owner.Destroy();
                dropped++;
            }
        Live.RemoveWhere(static effect => effect.Gone);
        return dropped;
    }

    /// <summary>Begins from nothing, where it is now.</summary>
    public void Again()
    {
        simulation?.Restart();
        Changed();
        (Rests, isPlaced) = (false, false);
    }

    /// <summary>Takes it from sight at once, to be played again soon.</summary>
    public void Rest()
    {
        simulation?.Restart();
        Rests = true;
        Hide();
    }

    /// <summary>Lets the living elements run to their end; the effect ends with the last of them.</summary>
    public void Stop()
    {
        (Follow, Loop, released) = (null, false, true);
        if (Rests)
            Owner.Destroy();
        if (simulation != null)
            simulation.Loop = false;
    }

    /// <param name="releaseAtEnd">The effect ends when it is fully there.</param>
    public void FadeIn(float seconds, bool releaseAtEnd = false)
    {
        if (!(seconds >= ShortestFade))
        {
            (fadeRate, Opacity) = (0, 1);
            return;
        }
        (endsAfterFade, fadeRate, Opacity) = (releaseAtEnd, 1 / Math.Min(seconds, LongestFade), 0);
    }

    /// <summary>The effect ends when it is gone from sight.</summary>
    public void FadeOut(float seconds)
    {
        if (seconds >= ShortestFade && Opacity > 0 && !Rests)
        {
            (endsAfterFade, fadeRate) = (true, -Opacity / Math.Min(seconds, LongestFade));
            return;
        }
        (fadeRate, Opacity) = (0, 0);
        Owner.Destroy();
    }

    protected override void Made()
    {
        if (simulation != null)
            Live.Add(this);
    }

    protected override void LateUpdate()
    {
        if (simulation == null)
        {
            // A copied model brings no effects along: whoever copied it starts them.
            Owner.Destroy();
            return;
        }
        if (Rests || StartDelay > 0 && (StartDelay -= Clock.Delta) > 0)
            return;
        if (NightOnly && !Night || DrawOwner.Lives() && !IsOwnerSeen())
        {
            Hide();
            return;
        }
        if (!Fade())
            return;

        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.EffectPlay);
        var start = ZyrFrameProbe.On ? Clock.Ticks : 0;
        Place();
        var ticks = SharedTicks();
        if (ticks > 0)
            Changed();
        simulation.Alpha = (byte)Math.Clamp((int)(Opacity * 255 + 0.5f), 0, 255);
        var plays = simulation.Advance(ticks);
        var simulated = ZyrFrameProbe.On ? Clock.Ticks : 0;
        if (plays)
            Show();
        else
            End();
        if (start != 0)
        {
            var isDrawn = renderer is { Hidden: false };
            ZyrFrameProbe.EffectFrame(Asset?.Path, start, new(start, simulated, isDrawn ? simulated : 0, Clock.Ticks, 0, isDrawn, renderer?.Vertices.Length ?? 0));
        }
    }

    protected override void Destroyed()
    {
        Live.Remove(this);
        simulation?.Clear();
    }

    /// <returns>False when the effect ended with its fade.</returns>
    bool Fade()
    {
        if (fadeRate == 0)
            return true;
        Opacity = Math.Clamp(Opacity + Clock.Delta * fadeRate, 0, 1);
        if (Opacity != (fadeRate > 0 ? 1 : 0))
            return true;
        fadeRate = 0;
        if (endsAfterFade)
            Owner.Destroy();
        return !endsAfterFade;
    }

    /// <summary>Takes the root of the elements to what it follows.</summary>
    void Place()
    {
        wasFollowing |= Follow.Lives();
        // A target that is gone leaves the root where it was.
        var target = Follow.Lives() ? Follow.Transform : wasFollowing && isPlaced ? null : Transform;
        var (at, turn) = target == null ? (rootAt, rootTurn) : (target.Position, WorldTurn ?? target.Rotation);
        if (!isPlaced)
        {
            var scale = Vector3.Abs(Transform.WorldScale);
            (isPlaced, origin, simScale) = (true, Transform.Position, Math.Max(0.0001f, (scale.X + scale.Y + scale.Z) / 3));
        }
        else if (at == rootAt && turn == rootTurn)
            return;
        (rootAt, rootTurn) = (at, turn);
        simulation!.SetRootTransform((at - origin) / simScale, Matrix4x4.CreateFromQuaternion(turn));
    }

    void End()
    {
        if (Stays && !released && !endsAfterFade)
        {
            Rest();
            return;
        }
        var ended = Ended;
        Ended = null;
        try
        {
            ended?.Invoke();
        }
        catch (Exception failure)
        {
            Log.Error($"What follows the effect {Asset!.Path} failed", failure);
        }
        Owner.Destroy();
    }

    /// <summary>The steps of this frame, the same for all effects.</summary>
    static int SharedTicks()
    {
        if (clockFrame == Clock.Frame)
            return SharedClock.Ticks;
        // Time in which nothing played is no time of the next effect.
        if (clockFrame != Clock.Frame - 1)
            SharedClock.Frame((long)((Clock.Time - Clock.Delta) * 1000));
        clockFrame = Clock.Frame;
        SharedClock.Frame((long)(Clock.Time * 1000));
        var level = DrawBudget.Level;
        // What nobody sees is slow on purpose.
        var isSeen = !EngineHost.Current.Window.IsHidden && Game.ZyrLoadingScreen.Current == null;
        DrawBudget.EndFrame(isSeen ? Clock.UnscaledDelta * 1000 : 0, 1000.0 / EngineHost.Current.FrameRate);
        if (DrawBudget.Level != level)
            Log.Info($"[ZyrMobile] effect budget level {DrawBudget.Level} ({(DrawBudget.Level == 0 ? "all" : DrawBudget.Limit)} drawn), {DrawBudget.Offered} wanted last frame");
        return SharedClock.Ticks;
    }
}
