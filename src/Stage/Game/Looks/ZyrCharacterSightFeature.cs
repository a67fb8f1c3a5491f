/*
 * Decides on each Tick which characters are drawn, from stealth buffs, body states, options and
 * fortress sides. Look clears hidden and sight, fills them in a first loop through Hides, and
 * applies them to entities, booths and opacity in a second. faint lasts from frame to frame, since
 * it tells whose model must get its opacity back. Other code asks through the static methods,
 * which read the attached instance in current. ShowAll takes the hiding and fading back on a
 * teleport and on detaching.
 */
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Who is drawn: hidden characters and pets, and those whom the options hide.</summary>
/// <param name="settings">Where the player chose whose pets he doesn't want to see.</param>
public sealed class ZyrCharacterSightFeature(Func<ZyrGameSettingsFeature?>? settings = null) : WorldFeature
{
    const int MostEntities = 2048, MostSkills = 64;
    const float FaintAlpha = 80 / 255f;
    // Fourth type level of pets that pick things up, and of horses.
    const int Horse = 1;

    /// <summary>
    /// Null while nothing is attached; the static queries then treat whoever lives as seen and
    /// drawn.
    /// </summary>
    static ZyrCharacterSightFeature? current;

    readonly HashSet<ZyrEntity> hidden = [];
    /// <summary>
    /// Holds only those whose sight is something other than Seen; a missing entry reads as Seen.
    /// </summary>
    readonly Dictionary<ZyrEntity, byte> sight = [];
    /// <summary>
    /// Keeps the model that was made faint, so that a swapped model is noticed and faded in its
    /// turn.
    /// </summary>
    readonly Dictionary<ZyrEntity, ZyrModel> faint = [];
    /// <summary>
    /// What each skill's Params say about stealth, kept so that they are parsed once for a skill
    /// and not on each frame.
    /// </summary>
    readonly Dictionary<SkillInfo, SkillStealth> stealthOf = [];

    readonly List<SkillInfo> skills = new(MostSkills);
    readonly List<SkillStealth> mine = new(MostSkills), theirs = new(MostSkills);
    readonly uint[] hide = new uint[CharacterSight.Kinds];
    /// <summary>
    /// Filled together with finds, at most once a frame, and then reused for each hider; the two
    /// arrays below are worked out anew for each one.
    /// </summary>
    readonly uint[] myLevels = new uint[CharacterSight.Kinds], myRanges = new uint[CharacterSight.Kinds];
    readonly uint[] itsLevels = new uint[CharacterSight.Kinds], itsRanges = new uint[CharacterSight.Kinds];
    // What the player finds, asked at most once a frame; null until then.
    bool? finds;

    /// <summary>The option to hide others.</summary>
    public static bool HideObjectOn => ZyrOptions.Get(OptionSet.GameIndex.HideObject);
    /// <summary>Hide a side in a fortress war.</summary>
    public static bool HideFriends { get; set; }
    public static bool HideEnemies { get; set; }

    public static void SetHideObject(bool on)
    {
        try
        {
            ZyrOptions.SetGame(OptionSet.GameIndex.HideObject, on);
        }
        catch (Exception failure)
        {
            // It holds until the game ends.
            Log.Warning("[ZyrMobile] hide object not saved: " + failure.Message);
        }
    }

    public static void ToggleHideObject() => SetHideObject(!HideObjectOn);

    /// <summary>For taps, shadows, decals and lists.</summary>
    public static bool Shown(ZyrEntity? entity) => entity.Lives() && (current == null || !IsCharacter(entity) ||
        !current.hidden.Contains(entity) && CharacterSight.Shown(ZyrBerserkFeature.BodyState(entity), SightNow(entity), riderHidden: false, scriptHidden: false));

    /// <summary>Whoever looks for the next enemy overlooks him.</summary>
    public static bool SearchSkips(ZyrEntity entity) => current != null && CharacterSight.EnemySearchSkips(ZyrBerserkFeature.BodyState(entity));

    /// <summary>For effects.</summary>
    public static bool NotDrawn(ZyrEntity? entity) => entity.Lives() && current?.hidden.Contains(entity) == true;

    /// <summary>For the minimap, and for whoever is the target.</summary>
    public static bool Present(ZyrEntity? entity) => entity.Lives() && (current == null || !IsCharacter(entity) ||
        !current.IsEventPetHidden(entity) && !ZyrRegionViewFeature.AfkHidden(entity) && CharacterSight.Present(ZyrBerserkFeature.BodyState(entity), SightNow(entity), scriptHidden: false));

    /// <summary>0 seen, 1 faded, 2 hidden.</summary>
    public static byte SightNow(ZyrEntity? entity) => entity.Lives() && current != null ? current.sight.GetValueOrDefault(entity) : CharacterSight.Seen;

    /// <summary>For the plates: whose name is hidden, and which mounts are in use.</summary>
    public bool IsHidden(uint uid) => hidden.Count > 0 && World.Find(uid) is { } entity && hidden.Contains(entity);
    public bool IsRidden(uint uid) => World.Find(uid)?.Rider != null;

    public override void Tick(float deltaTime)
    {
        try
        {
            Look();
        }
        catch (Exception failure)
        {
            Log.Warning("[ZyrMobile] character sight: " + failure.Message);
        }
    }

    protected override void Attached()
    {
        current = this;
        (ZyrNameplates.HiddenOwner, ZyrNameplates.RiddenOwner) = (IsHidden, IsRidden);
        Listen(() => World.TeleportStarted += ShowAll, () => World.TeleportStarted -= ShowAll);
    }

    protected override void Detached()
    {
        ShowAll();
        (ZyrNameplates.HiddenOwner, ZyrNameplates.RiddenOwner, current) = (null, null, null);
    }

    void Look()
    {
        var entities = World.Entities;
        // Both loops use this count: entities past the first 2048 are neither judged nor changed
        // in this pass.
        var count = Math.Min(entities.Count, MostEntities);
        var hidesOthers = HideObjectOn;
        var hidesPets = ZyrOptions.Get(OptionSet.GameIndex.HideAbilityPets);
        finds = null;
        hidden.Clear();
        sight.Clear();
        // This loop must end before the next one begins: a horse can come before its rider in the
        // list, and it can follow him only when he has already been judged.
        for (var i = 0; i < count; i++)
            if (entities[i] is { Gone: false } entity && IsCharacter(entity) && !IsMine(entity) && Hides(entity, hidesOthers, hidesPets))
                hidden.Add(entity);
        for (var i = 0; i < count; i++)
        {
            var entity = entities[i];
            if (entity.Gone || !IsCharacter(entity))
                continue;
            // Nobody sits on nothing, and no empty horse runs about.
            if (entity.Rider is { } rider && hidden.Contains(rider))
                hidden.Add(entity);
            // Called with false as well, or those who come back into sight would stay hidden.
            entity.Hide(HiddenBy.Sight, hidden.Contains(entity));
            ShowBooth(entity, !hidesOthers);
            if (sight.GetValueOrDefault(entity) == CharacterSight.Faint && !hidden.Contains(entity))
                Fade(entity);
        }
        // The player's own booth follows the option too, whether or not the loop above came across
        // him.
        if (World.Player is { Gone: false } me)
            ShowBooth(me, !hidesOthers);
        // Unfade removes entries from faint while this loop runs. A .NET Dictionary allows that
        // during enumeration, but adding an entry here would make the loop throw.
        foreach (var (entity, model) in faint)
            if (entity.Gone || sight.GetValueOrDefault(entity) != CharacterSight.Faint || hidden.Contains(entity))
                Unfade(entity, model);
    }

    bool Hides(ZyrEntity entity, bool hidesOthers, bool hidesPets)
    {
        // These cases return before sight is written, so SightNow answers Seen for them although
        // they are in hidden. Callers that need to know who is not drawn must ask hidden.
        if (IsEventPetHidden(entity) || IsHiddenAbilityPet(entity, hidesPets) || settings?.Invoke()?.PetHidden(entity) == true || (HideFriends || HideEnemies) && IsOnHiddenSide(entity))
            return true;
        var state = ZyrBerserkFeature.BodyState(entity);
        var seen = SightOf(entity, state);
        if (seen != CharacterSight.Seen)
            sight[entity] = seen;
        // The first loop leaves out the player himself but not his mount, so both rules below are
        // told when he sits on this one.
        var iRideIt = entity.Rider is { } rider && IsMine(rider);
        return !CharacterSight.Drawn(state, seen, isMe: false, iRideIt, scriptHidden: false) ||
            hidesOthers && !CharacterSight.HideObjectShows(entity.Kind, isMe: false, iRideIt);
    }

    bool IsEventPetHidden(ZyrEntity entity) => World.OnArenaMap && entity.Kind == SpawnKind.Cos
        && EventPetRule.Hidden(true, CosProtocol.KindOf(World.Data?.GetObject(entity.RefObjId)?.Type ?? default));

    byte SightOf(ZyrEntity entity, byte state)
    {
        // Most work is spared here: without such a body state no buffs are read and the answer is
        // Seen.
        if (!CharacterSight.EnemySearchSkips(state))
            return CharacterSight.Seen;
        Stealth(entity, theirs);
        if (!CharacterSight.HideLevels(state, theirs, hide))
            return CharacterSight.Seen;
        // What the player can detect is the same for each hider, so it is worked out for the first
        // one in a frame and kept until Look sets finds to null.
        if (finds == null)
        {
            Stealth(World.Player, mine);
            finds = CharacterSight.DetectLevels(mine, onTarget: false, myLevels, myRanges);
        }
        var givenAway = CharacterSight.DetectLevels(theirs, onTarget: true, itsLevels, itsRanges);
        // Without a living player the distance is the largest float, so that nobody counts as
        // near.
        var distance = World.Player.Lives() ? Vector3.Distance(World.Player.Position, entity.Position) : float.MaxValue;
        // Where nothing was detected, default is passed in place of the levels, because the reused
        // arrays could still hold those of an earlier entity or frame.
        return CharacterSight.Sight(
            hide, finds == true ? myLevels : default, myRanges, givenAway ? itsLevels : default, itsRanges, distance, World.IsPartyMember(entity.Name));
    }

    /// <summary>
    /// Leaves the list empty for null or for somebody gone, so callers need no check of their own.
    /// skills is scratch space shared by both uses, and into must not be read after the next call
    /// that fills the same list.
    /// </summary>
    void Stealth(ZyrEntity? entity, List<SkillStealth> into)
    {
        into.Clear();
        skills.Clear();
        if (entity.Lives())
            World.Buffs?.DecoSkillsOf(entity.UniqueId, skills, MostSkills);
        foreach (var skill in skills)
        {
            if (!stealthOf.TryGetValue(skill, out var stealth))
                stealthOf[skill] = stealth = SkillParams.Stealth(skill.Params);
            if (stealth.HasHide || stealth.HasDetect || stealth.HasDetectOn)
                into.Add(stealth);
        }
    }

    /// <summary>
    /// The pattern with var matches null too and only names the result: an owner who is not found
    /// still reaches the rule, as absent.
    /// </summary>
    bool IsHiddenAbilityPet(ZyrEntity entity, bool hidesPets) => hidesPets && entity.Kind == SpawnKind.Cos && ZyrCombatFeature.PkRecord(entity.UniqueId) is { } pet &&
        World.Find(pet.OwnerUid) is var owner && AbilityPetSight.Hidden(World.Data?.GetObject(entity.RefObjId)?.Type ?? default, owner != null, owner != null && IsMine(owner), hidesPets);

    /// <summary>A pet is on the side of whoever rides or owns it.</summary>
    bool IsOnHiddenSide(ZyrEntity entity)
    {
        if (entity.Kind == SpawnKind.Guard)
            return ZyrFortressTargetsFeature.Find(entity.UniqueId) is { GuildId: not 0 and var guards } && IsHidden(guards);
        var who = entity;
        // A horse is judged by whoever sits on it, another pet by its owner. A pet without a
        // record, or a horse without a rider, gives null, and the next test then answers false.
        if (entity.Kind == SpawnKind.Cos)
            who = ZyrCombatFeature.PkRecord(entity.UniqueId) is not { } pet ? null : pet.CosType == Horse ? entity.Rider : World.Find(pet.OwnerUid);
        if (who is not { Kind: SpawnKind.Player } || IsMine(who) || ZyrCombatFeature.PkRecord(who.UniqueId) is not { GuildName.Length: > 0 } record)
            return false;
        return IsHidden(record.GuildId);

        // Takes a guild's id and conceals the class's own IsHidden within this method, which takes
        // an entity's uid; mixing them up would still compile.
        bool IsHidden(uint guild) => FortressWarSides.Blinded(ZyrCombatFeature.FortressRelation(guild), HideFriends, HideEnemies);
    }

    void Fade(ZyrEntity entity)
    {
        // Somebody who is disappearing keeps the opacity he has, and a model that is already in
        // faint is not written again.
        if (entity.Model is not { Gone: false } model || entity.Disappearing || faint.GetValueOrDefault(entity) == model)
            return;
        faint[entity] = model;
        // ZyrAppear ends a running fade-in when it finds an opacity other than the one it wrote,
        // so this value is not overwritten by it.
        ZyrModelAlpha.Set(model, FaintAlpha);
    }

    void Unfade(ZyrEntity entity, ZyrModel model)
    {
        faint.Remove(entity);
        if (!entity.Gone && !entity.Disappearing)
            ZyrModelAlpha.Set(model, 1);
    }

    void ShowAll()
    {
        // Goes through the whole list without the limit that Look has, so that nobody stays hidden
        // by Sight.
        foreach (var entity in World.Entities)
            if (!entity.Gone)
            {
                entity.Hide(HiddenBy.Sight, false);
                ShowBooth(entity, true);
            }
        if (World.Player is { Gone: false } me)
            ShowBooth(me, true);
        foreach (var (entity, model) in faint)
            Unfade(entity, model);
        hidden.Clear();
        sight.Clear();
    }

    static void ShowBooth(ZyrEntity entity, bool on)
    {
        // Written only on a change, as this runs for each character on each frame.
        if (entity.Booth.Lives() && entity.Booth.ActiveSelf != on)
            entity.Booth.ActiveSelf = on;
    }

    bool IsMine(ZyrEntity entity) => entity.IsMe || entity == World.Player;

    static bool IsCharacter(ZyrEntity entity) => ZyrEntity.IsCharacterKind(entity.Kind) || entity.Kind == SpawnKind.Structure;
}
