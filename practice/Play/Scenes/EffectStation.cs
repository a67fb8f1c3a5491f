/*
 * Plays one effect at a fixed place, on a person if its setting names a motion. The setting is
 * looked up by path and tells where the effect sits, how it moves and whether it loops. Step does
 * the work: it waits out the pause, starts motion and effect together and then moves the carrier,
 * an empty object that the effect follows. Begin cuts a passing effect short so that the next Step
 * starts it at once.
 */
using ZyrMobile.Data;
using ZyrMobile.Practice.Art;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>Plays one effect again and again where it belongs: on somebody who strikes, in the air, on the ground.</summary>
public sealed class EffectStation
{
    const float Pause = 0.6f;

    static readonly SkillAniSet Trail = new()
    {
        TrailTexture = EffectPictures.BladeTrail, TrailLifeMs = 220, TrailA = 230, TrailR = 130, TrailG = 150, TrailB = 190, TrailAdditive = true,
    };

    readonly string path;
    readonly Vector3 place;
    readonly Setting setting;
    readonly SceneObject carrier;
    /// <summary>
    /// Null exactly when the setting has no motion, so a check of Motion stands for a check of
    /// this.
    /// </summary>
    readonly ZyrModel? person;
    ZyrEffect? effect;
    float wait;
    double begun;

    public EffectStation(string path, Vector3 place)
    {
        (this.path, this.place, setting) = (path, place, Setting.Of(path));
        carrier = new("carrier");
        if (setting.Motion is not { } motion)
            return;
        person = ZyrModelBuilder.BuildResource(Names.Models.Man);
        PracticeModels.Dress(person, Names.Models.Man);
        person.Transform.SetLocal(place, Space.Turn(0, setting.Turn, 0), Vector3.One);
        person.Play(motion, true);
    }

    /// <summary>The middle of what is to be seen, from the station's place, and how wide that is.</summary>
    public Vector3 Centre => setting.Centre;
    public float Width => setting.Width;

    /// <summary>
    /// Reads the table alone, so effects can be sorted by height before a station is built.
    /// </summary>
    public static float HeightOf(string path) => Setting.Of(path).Centre.Y;

    /// <summary>Begins anew, unless it goes on for ever.</summary>
    public void Begin()
    {
        if (setting.Loops)
            return;
        // With the effect gone and no wait left, the next Step starts anew instead of sitting out
        // the pause.
        if (effect.Lives())
            effect.Owner.Destroy();
        (effect, wait) = (null, 0);
    }

    public void Step()
    {
        if (!effect.Lives())
        {
            // The wait is set at a start but runs down only while no effect lives, so the pause of
            // 0.6 seconds follows the effect's end.
            wait -= Clock.Delta;
            if (wait > 0)
                return;
            (wait, begun) = (Pause, Clock.Time);
            // Begun has just been set, so this puts the carrier back at the start of its path
            // before Play reads its position.
            Move();
            // Standing goes on undisturbed; other motions are started again so that they keep time
            // with the effect.
            if (setting.Motion is { } motion && motion != Names.Motions.Stand)
                person!.Play(motion, false);
            if (setting.Motion == Names.Motions.Attack1)
                ZyrWeaponTrail.Begin(person, Trail, detailed: true);
            effect = ZyrEffect.Play(path, null, carrier.Transform.Position, 1, setting.Loops, false);
            // If nothing could be played, the wait is already at the full pause, so the next try
            // comes 0.6 seconds later and not in each frame.
            if (effect == null)
                return;
            (effect.Follow, effect.StartDelay, effect.WorldTurn) = (carrier, setting.Delay, Space.Turn(0, setting.Turn, 0));
        }
        Move();
    }

    /// <summary>
    /// The place follows from the time since the start, so no error adds up over the frames. The
    /// arrow starts at x −24 and flies 60 units a second: it passes the middle after 0.4 seconds.
    /// </summary>
    void Move() => carrier.Transform.Position = place + setting.At + setting.Way * (float)(Clock.Time - begun);

    /// <param name="Way">Units a second.</param>
    /// <param name="Delay">Seconds after the motion's start.</param>
    /// <param name="Turn">Degrees by which person and effect look aside.</param>
    sealed record Setting(Vector3 Centre, float Width, Vector3 At = default, bool Loops = false, uint? Motion = null, Vector3 Way = default, float Delay = 0,
        float Turn = 0)
    {
        /// <summary>
        /// Centre and Width are for the camera, At for the effect itself, all measured from the
        /// station's place. A path not listed gets a standing person and a middling view.
        /// </summary>
        public static Setting Of(string path) => path switch
        {
            Names.Effects.Fire => new(new(0, 8, 0), 26, Loops: true),
            Names.Effects.Smoke => new(new(14, 40, 0), 100, Loops: true),
            Names.Effects.Leaves => new(new(0, 14, 0), 42, Loops: true),
            Names.Effects.Lantern => new(new(0, 10, 0), 22, new(0, 10, 0), Loops: true),
            Names.Effects.Portal => new(new(0, 15, 0), 44, new(0, 15, 0), Loops: true),
            Names.Effects.Sparks => new(new(0, 6, 0), 28, new(0, 3, 0)),
            Names.Effects.Dust => new(new(0, 6, 0), 30, Motion: Names.Motions.Stand),
            Names.Effects.SwordFlash => new(new(0, 10, 0), 34, new(0, 11, 0), Motion: Names.Motions.Attack1, Delay: 0.25f, Turn: -50),
            Names.Effects.Hit => new(new(0, 10, 0), 34, new(0, 12, -2), Motion: Names.Motions.Hurt1),
            Names.Effects.Arrow => new(new(0, 10, 0), 56, new(-24, 10, 0), Way: new(60, 0, 0)),
            Names.Effects.LevelUp => new(new(0, 16, 0), 48, Motion: Names.Motions.Stand),
            _ => new(new(0, 10, 0), 32, Motion: Names.Motions.Stand),
        };
    }
}
