using ZyrMobile.Effects;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Effects that last on somebody while something holds: a buff, a state, a worn thing. Their rows have three lists: one for
/// the beginning, one that lasts, one for the end.
/// </summary>
public sealed class ZyrSystemDeco
{
    const int MaxLive = 4096, MostCopies = 8;
    const float LongestFrame = 3, MaxEndingSeconds = 30;
    const byte Coloured = 2;

    static readonly List<ZyrSystemDeco> Live = new(64);
    static readonly Action<string, Vector3> PlaySound = CombatPresenter.RowSound;

    readonly GameData data;
    readonly ZyrEntity owner;
    readonly IReadOnlyList<SkillEffectRow> rows;
    readonly int creator;
    readonly SkillInfo? skill;
    readonly Vector3? soundAt;
    readonly List<Piece> pieces = [];
    readonly DecoSoundQueue sounds = new();

    Stage stage;
    bool isLive;
    // Game time.
    double endedAt, endsAt = double.PositiveInfinity;

    ZyrSystemDeco(GameData data, ZyrEntity owner, IReadOnlyList<SkillEffectRow> rows, bool creator, SkillInfo? skill, Vector3? soundAt = null) =>
        (this.data, this.owner, this.rows, this.creator, this.skill, this.soundAt) = (data, owner, rows, creator ? 1 : 0, skill, soundAt);

    enum Stage { Lasting, Ending, Dropped }

    /// <summary>The companion that flies for its bearer; null for none.</summary>
    public ZyrHawk? Hawk
    {
        get
        {
            foreach (var piece in pieces)
                if (piece.Model.Lives() && piece.Model.Get<ZyrHawk>() is { } hawk)
                    return hawk;
            return null;
        }
    }

    /// <summary>It still shows something, be it its end.</summary>
    public bool InOwnerList => isLive && stage != Stage.Dropped;

    bool ColoursSkill => SkillParams.HasMom(skill?.Params);

    /// <param name="creator">He cast it himself.</param>
    /// <param name="startList">Shows its beginning, too.</param>
    /// <param name="endAtOnce">It only shows that something happened.</param>
    public static ZyrSystemDeco? Start(
        GameData data, ZyrEntity? owner, IReadOnlyList<SkillEffectRow>? rows, bool creator, bool startList, bool endAtOnce, SkillInfo? skill)
    {
        if (!owner.Lives() || rows is not { Count: > 0 })
            return null;
        var deco = new ZyrSystemDeco(data, owner, rows, creator, skill);
        if (deco.ColoursSkill)
            owner.ActionMark = Coloured;
        deco.Register();
        try
        {
            if (startList)
                deco.Run(DecoLists.Start(deco.creator));
            deco.Run(DecoLists.Loop(deco.creator));
            if (startList && skill != null)
                ActivateSound(data, owner, skill.Id);
            if (endAtOnce)
                deco.End(endList: true);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] deco {rows[0].Line}: {failure.Message}");
        }
        return deco;
    }

    /// <summary>Shows a set of effects by its name; null for one that the game doesn't have.</summary>
    /// <param name="seconds">After which it ends, if nobody ends it before; 0 for no end.</param>
    public static ZyrSystemDeco? StartSet(GameData data, ZyrEntity? owner, string? set, bool endAtOnce = false, float seconds = 0)
    {
        var deco = set == null ? null : Start(data, owner, data.Effects.Rows.GetValueOrDefault(set), creator: false, startList: true, endAtOnce, null);
        if (seconds > 0)
            deco?.endsAt = Clock.Time + seconds;
        return deco;
    }

    /// <summary>Shows that an item is put on or used; false for one without such effects.</summary>
    public static bool PlayItem(GameData data, ZyrEntity? owner, RefObject item, ItemMoment moment) =>
        StartSet(data, owner, data.ItemEffects.SetFor(item, moment), endAtOnce: true) != null;

    /// <summary>Shows one phase of such effects and nothing that lasts.</summary>
    /// <param name="keep">Lets them run out.</param>
    /// <param name="soundAt">Null for where the owner stands.</param>
    public static void RunList(GameData data, ZyrEntity? owner, IReadOnlyList<SkillEffectRow>? rows, int phase, bool keep, Vector3? soundAt = null)
    {
        if (rows == null)
            return;
        if (!owner.Lives())
        {
            if (soundAt is { } at)
                foreach (var row in rows)
                    if (row.Phase == phase && row.HitIndex == 0)
                        CombatPresenter.RowSounds(row, at);
            return;
        }
        var deco = new ZyrSystemDeco(data, owner, rows, creator: false, null, soundAt);
        try
        {
            deco.Run(phase);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] deco list {phase}: {failure.Message}");
        }
        if (!keep)
        {
            deco.Drop();
            return;
        }
        // What it made is not cut short: it only has no more to come.
        (deco.stage, deco.endedAt) = (Stage.Ending, Clock.Time);
        deco.Register();
    }

    /// <summary>What a player's skill sounds like when it begins to work; false when nothing was played.</summary>
    public static bool ActivateSound(GameData data, ZyrEntity? owner, uint skillId)
    {
        if (!owner.Lives() || owner.Kind != SpawnKind.Player || ZyrBerserkFeature.BodyState(owner) == BerserkRules.SeeThrough || data.Skills is not { } skills)
            return false;
        var key = EffectSoundTable.Key(SoundWords.Player, SoundWords.Activate, SoundWords.SkillWord(skills.Get, skillId, second: true),
            SoundWords.None, SoundWords.None, SoundWords.None);
        return ZyrAudio.Instance.PlayCharacter(key, owner.Position, owner.Height552);
    }

    /// <summary>Runs once a frame for all.</summary>
    public static void Tick()
    {
        var seconds = Math.Clamp(Clock.Delta, 0, LongestFrame);
        for (var i = Live.Count - 1; i >= 0; i--)
        {
            var deco = Live[i];
            var stays = false;
            try
            {
                stays = deco.Step(seconds);
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] deco tick: {failure.Message}");
            }
            if (stays)
                continue;
            Live.RemoveAt(i);
            deco.isLive = false;
            TryDrop(deco);
        }
    }

    /// <summary>Removes what has ended and still shows, when a teleport begins.</summary>
    public static void DropAll()
    {
        CombatPresenter.ForgetEffectScales();
        for (var i = Live.Count - 1; i >= 0; i--)
            if (Live[i] is { stage: not Stage.Lasting } deco)
            {
                Live.RemoveAt(i);
                deco.isLive = false;
                TryDrop(deco);
            }
    }

    /// <summary>The world has ended: what hangs from nobody would stay in the lobby.</summary>
    public static void EndWorld()
    {
        foreach (var deco in Live)
        {
            deco.isLive = false;
            TryDrop(deco);
        }
        Live.Clear();
    }

    /// <summary>One that fails must not keep the others.</summary>
    static void TryDrop(ZyrSystemDeco deco)
    {
        try
        {
            deco.Drop();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] deco drop: {failure.Message}");
        }
    }

    /// <param name="endList">Shows its end, too.</param>
    public void End(bool endList)
    {
        if (stage != Stage.Lasting)
            return;
        (stage, endedAt) = (Stage.Ending, Clock.Time);
        if (owner.Lives())
        {
            if (ColoursSkill)
                owner.ActionMark = 0;
            if (endList)
                Run(DecoLists.End(creator));
        }
        foreach (var piece in pieces)
            Release(piece);
        Register();
    }

    /// <summary>Removes it at once.</summary>
    public void Drop()
    {
        if (stage == Stage.Dropped)
            return;
        if (stage == Stage.Lasting && owner.Lives() && ColoursSkill)
            owner.ActionMark = 0;
        stage = Stage.Dropped;
        sounds.Clear();
        foreach (var piece in pieces)
        {
            piece.Destroy();
            ScaleBack(piece);
        }
        pieces.Clear();
        // Somebody else may have given him another colour since.
        if (ZyrBodyLook.Of(owner) is { } look && look.ColouredBy == this)
            look.EndColour();
    }

    /// <summary>Shows all that lasts on somebody again on his new model.</summary>
    public static void ReplayOn(ZyrEntity entity)
    {
        for (var i = 0; i < Live.Count; i++)
            if (Live[i].owner == entity)
                Live[i].Replay();
    }

    /// <summary>Shows what lasts again on another model.</summary>
    public void Replay()
    {
        if (stage != Stage.Lasting || !owner.Lives())
            return;
        foreach (var piece in pieces)
        {
            // It hung from the bones of the old body, or began before there was one.
            if (piece is { Hangs: true, Released: false } && (piece.IsEarly || !piece.Model.Lives()))
            {
                piece.Model?.Destroy();
                (piece.Model, piece.IsEarly) = (CombatPresenter.PlayFollowModel(data, piece.Row, owner)?.Owner, !owner.Model.Lives());
            }
            if (!piece.Lasts || piece.Released || piece.Effect.Lives() && !piece.IsEarly && IsInPlace(piece))
                continue;
            if (piece.Effect.Lives())
                piece.Effect.Owner.Destroy();
            piece.Effect = CombatPresenter.PlayFollow(data, piece.Row, owner, loop: true);
            piece.IsEarly = !owner.Model.Lives();
            piece.Effect?.Opacity = piece.Fade.Alpha / 255;
        }
    }

    void Register()
    {
        if (isLive || stage == Stage.Dropped || Live.Count >= MaxLive)
            return;
        isLive = true;
        Live.Add(this);
    }

    void Run(int phase)
    {
        if (!owner.Lives())
            return;
        foreach (var row in rows)
            if (row.Phase == phase && row.HitIndex == 0)
                Run(row);
    }

    void Run(SkillEffectRow row)
    {
        if (row.Kill != 0)
            foreach (var piece in pieces)
                if (piece.Row.Id == row.Kill)
                    Release(piece);
        if (ZyrBerserkFeature.RowLooks(owner, row))
            ZyrBodyLook.Of(owner)!.ColouredBy = this;
        if ((row.Script & SkillScriptFlags.EffectScale) != 0)
            CombatPresenter.SetEffectScale1100(owner, row.EffectScale);
        if (row.ActType >= SkillAttach.Target)
            PlayCopies(row);
        else
            PlayPiece(row);
        PlaySounds(row);
    }

    /// <summary>Effects that nobody follows any more.</summary>
    void PlayCopies(SkillEffectRow row)
    {
        for (var i = 0; i < Math.Clamp(row.CreateCount, 1, MostCopies); i++)
            if (row.ActType == SkillAttach.Source)
                CombatPresenter.PlayAtTargetPoint(data, row, owner, quiet: true);
            else if (row.ActType == SkillAttach.TargetFollow && ZyrBrenxLooks.DecoEffectAllowed(owner))
                CombatPresenter.PlayFollow(data, row, owner, targetColumn: true);
    }

    void PlayPiece(SkillEffectRow row)
    {
        var piece = new Piece(row) { Fade = default(FollowFade).In(row.FadeInMs), IsEarly = !owner.Model.Lives() };
        if (row.Effect != null && ZyrBrenxLooks.DecoEffectAllowed(owner) && row.ActType >= 0)
        {
            // The model that it hangs from may still be on its way: it begins when that comes.
            piece.Lasts = row.ActType == SkillAttach.Loop;
            piece.Effect = CombatPresenter.PlayFollow(data, row, owner, piece.Lasts);
            piece.Effect?.Opacity = piece.Fade.Alpha / 255;
        }
        else if (row.Model != null && row.ActType >= 0)
        {
            var flies = (row.Script & SkillScriptFlags.Mover) != 0;
            piece.Hangs = !flies && row.ActType != SkillAttach.Stop;
            piece.Model = flies ? ZyrHawk.Make(data, row, owner, skill)?.Owner : CombatPresenter.PlayFollowModel(data, row, owner)?.Owner;
        }
        if (row.ActType == SkillAttach.Stop)
            (piece.Effect?.Owner ?? piece.Model)?.Attach(null, keepWorld: true);
        if (piece.Lasts || piece.Hangs || piece.Effect != null || piece.Model != null || piece.Scales)
            pieces.Add(piece);
    }

    void PlaySounds(SkillEffectRow row)
    {
        CombatPresenter.RowSound(row.SoundResource, owner.Position);
        var at = soundAt ?? owner.Position;
        Play(row.SoundBegin);
        Play(row.SoundEnd);

        void Play(string? file)
        {
            if (row.DelayMs > 0)
                sounds.Add(file, at, (int)row.DelayMs);
            else
                CombatPresenter.RowSound(file, at);
        }
    }

    void Release(Piece piece)
    {
        if (piece.Released)
            return;
        piece.Released = true;
        piece.Fade = piece.Fade.Out(piece.Row.FadeInMs);
        if (piece.Effect.Lives())
            piece.Effect.Stop();
        piece.Model?.Destroy();
        if (piece.Scales && owner.Lives())
            ZyrBerserkFeature.ScaleBack(owner, piece.Row);
    }

    void ScaleBack(Piece piece)
    {
        if (piece is { Scales: true, Released: false } && owner.Lives())
            ZyrBerserkFeature.ScaleBack(owner, piece.Row);
    }

    /// <returns>Whether it goes on.</returns>
    bool Step(float seconds)
    {
        if (stage == Stage.Dropped || !owner.Lives())
            return false;
        sounds.Step(Clock.DeltaMs, PlaySound);
        var shows = sounds.Count > 0;
        foreach (var piece in pieces)
            shows |= piece.Step(seconds);
        if (Clock.Time >= endsAt)
            End(endList: false);
        return stage == Stage.Lasting || shows && Clock.Time - endedAt < MaxEndingSeconds;
    }

    /// <summary>Whether an effect hangs where it would begin now.</summary>
    bool IsInPlace(Piece piece)
    {
        if (piece.Effect!.Owner.GetAbove<ZyrModel>() is { } model)
            return model == owner.Model;
        EffectBones.ParseRow(piece.Row.StartBone, piece.Row.TargetBone, out var bone, out _, out _, out _);
        return CombatPresenter.Bone(owner, bone) == null;
    }

    /// <summary>What one row made.</summary>
    sealed class Piece(SkillEffectRow row)
    {
        public SkillEffectRow Row => row;
        public bool Scales => (row.Script & SkillScriptFlags.CharScale) != 0;
        public ZyrEffect? Effect { get; set; }
        public SceneObject? Model { get; set; }
        public FollowFade Fade { get; set; }
        /// <summary>It goes on by itself, also on another model.</summary>
        public bool Lasts { get; set; }
        /// <summary>It is a thing that he wears while it lasts.</summary>
        public bool Hangs { get; set; }
        /// <summary>It began before its bearer had a model, which tells places and sizes.</summary>
        public bool IsEarly { get; set; }
        public bool Released { get; set; }

        /// <returns>Whether it still shows something.</returns>
        public bool Step(float seconds)
        {
            if (!Effect.Lives() && !Model.Lives())
                return false;
            if (!Fade.Finished)
            {
                Fade = Fade.Step(seconds);
                if (Effect.Lives())
                    Effect.Opacity = Fade.Alpha / 255;
            }
            if (!Released || !Fade.FadedOut)
                return true;
            Destroy();
            return false;
        }

        public void Destroy()
        {
            if (Effect.Lives())
                Effect.Owner.Destroy();
            Model?.Destroy();
            (Effect, Model) = (null, null);
        }
    }
}
