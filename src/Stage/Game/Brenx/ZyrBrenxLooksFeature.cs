/*
 * Compares the region's rules and the player's choices with the state in force on each tick, and
 * publishes a change through static fields that other code reads. A change of plain models or plus
 * effects queues the people it touches; Rebuild then reads their clothes in the background and
 * dresses them once the read has ended. Suits take another path: ZyrHeadMark asks SuitOf through a
 * hook, and CheckSuits refreshes the head marks of players at intervals. Detaching puts the static
 * state back to normal.
 */
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Brings everybody's looks in line with the region's rules and the player's choices, a few people at a time, and puts the
/// suits of the sides on those who fight in capes.
/// </summary>
public sealed class ZyrBrenxLooksFeature(Func<ZyrGameSettingsFeature?> settings) : WorldFeature
{
    /// <summary>Parties and guilds change without a word: capes are looked at this often, and more often after the player came.</summary>
    public const double SuitsCheckSeconds = 1, SuitsFastSeconds = 2, SuitsFastEvery = 0.1;
    /// <summary>
    /// The first limits how many reads are under way at once, and so also how many people are
    /// dressed in one frame. The second bounds the queue after a change in a crowd.
    /// </summary>
    public const int RebuildsPerFrame = 4, MaxQueued = 1024;

    /// <summary>
    /// The queue keeps the order and the set beside it keeps anyone from waiting twice, so both
    /// must change together.
    /// </summary>
    readonly Queue<ZyrEntity> rebuild = new();
    readonly HashSet<ZyrEntity> queued = [];

    /// <summary>Their new clothes are being read.</summary>
    readonly List<(ZyrEntity Who, Task Read)> dressing = new(RebuildsPerFrame);
    readonly HashSet<string> missingSuits = [];
    BrenxLooks.State state;
    double nextSuits, fastUntil;
    int suitsSeen;
    uint myId;

    public override void Tick(float deltaTime)
    {
        // A new number for the player, as well as its loss, starts another two seconds of frequent
        // suit checks.
        if ((World.Me?.UniqueId ?? 0) is var id && id != myId)
            (myId, fastUntil) = (id, Clock.Real + SuitsFastSeconds);
        var next = BrenxLooks.Of(ZyrRegionViewFeature.Now, Wants(GameSettingsValues.DisableItemEffects), Wants(GameSettingsValues.DisableSkillEffects));
        if (next != state)
            Change(next);
        // A changed head count brings the check forward, so newcomers needn't wait for the
        // interval. If one leaves as another comes the count stays equal, and the timer catches
        // it.
        if (state.Suits != 0 && (Clock.Real >= nextSuits || World.EntityCount != suitsSeen))
            CheckSuits();
        Rebuild();
    }

    /// <summary>The suit in place of somebody's cape; null when the cape shows.</summary>
    public string? SuitOf(ZyrEntity entity, uint mark)
    {
        // Comes straight from the region's rules, not from the state field, so the answer is
        // current even before the next tick.
        var suits = ZyrRegionViewFeature.Now.Suits;
        if (suits == 0 || entity.Kind != SpawnKind.Player || BrenxLooks.CapeColour(mark) < 0)
            return null;
        var isMe = entity.IsMe || entity == World.Player;
        var ally = BrenxLooks.SuitAlly(suits, isMe, World.InParty && World.IsPartyMember(entity.Name), entity.GuildId, World.Player?.GuildId ?? 0,
            World.Models.Guild is { Exists: true } mine && mine.FindUnionGuild(entity.GuildId) != null);
        // A set that the game's data lacks gives null, which leaves the cape showing.
        return BrenxLooks.SuitSet(suits, mark, ally) is { } set && Exists(set) ? set : null;
    }

    protected override void Attached()
    {
        // Starts from the normal state, so the first tick sees any rule in force as a change and
        // applies it.
        Apply(default);
        fastUntil = Clock.Real + SuitsFastSeconds;
        Listen(() => ZyrHeadMark.SuitOf = SuitOf, static () => ZyrHeadMark.SuitOf = null);
    }

    protected override void Detached()
    {
        // The state is static and would outlive this feature. Reads still under way are only
        // dropped from the list, so nobody is dressed when they end.
        Apply(default);
        rebuild.Clear();
        queued.Clear();
        dressing.Clear();
        missingSuits.Clear();
        myId = 0;
    }

    bool Wants(int choice) => settings()?.PageOn(choice) == true;

    void Apply(in BrenxLooks.State next)
    {
        state = ZyrBrenxLooks.State = next;
        ZyrEquipment.PlusEffectsOff = next.PlusEffectsOff;
    }

    // Effects of skills ask for themselves.
    void Change(in BrenxLooks.State next)
    {
        var before = state;
        // Must come before anybody is queued or refreshed, because the clothes are worked out from
        // the static state.
        Apply(next);
        var (plain, plus) = (next.PlainModels != before.PlainModels, next.PlusEffectsOff != before.PlusEffectsOff);
        if (plain || plus)
        {
            foreach (var entity in World.Entities)
                Consider(entity, plain, plus);
            // The player gets a call of his own; if he is among the entities too, the queued set
            // stops a second entry.
            if (World.Player is { } me)
                Consider(me, plain, plus);
        }
        if (next.Suits != before.Suits)
            CheckSuits();
    }

    void Consider(ZyrEntity entity, bool plain, bool plus)
    {
        // Only those whom the change can alter are queued: people with a plus above 0 for plus
        // effects, others than the player with a replaceable item for plain models. Adding to the
        // set comes last, so nobody is marked as queued without entering the queue.
        if (entity.Kind == SpawnKind.Player && entity.Lives() && entity.Model.Lives() && queued.Count < MaxQueued
            && (plus && Glows(entity) || plain && !entity.IsMe && HasPlainItem(entity)) && queued.Add(entity))
            rebuild.Enqueue(entity);
    }

    static bool Glows(ZyrEntity entity)
    {
        foreach (var plus in entity.EquipmentPlus.Values)
            if (plus != 0)
                return true;
        return false;
    }

    bool HasPlainItem(ZyrEntity entity) =>
        World.Data is { } data && BrenxLooks.PlainEquipment(entity.Equipment, id => data.Items?.Get(id), ZyrBrenxLooks.IsMale(data, entity)) != null;

    /// <summary>Nobody changes clothes before these are read, so that no frame waits for files.</summary>
    void Rebuild()
    {
        if (World.Data is not { } data)
            return;
        // With four reads under way nothing new starts. When one of them ends, its place is filled
        // in the next frame, since this loop runs before the one that removes it.
        while (dressing.Count < RebuildsPerFrame && rebuild.TryDequeue(out var next))
        {
            // Out of the set as soon as the read begins, so a further change can queue the same
            // person again.
            queued.Remove(next);
            if (!next.Lives())
                continue;
            var clothes = ZyrBrenxLooks.Equipment(data, next, inWorld: true);
            dressing.Add((next, ZyrActors.PrefetchAsync(data, next.RefObjId, clothes, next.Avatars, ZyrBrenxLooks.PlusOf(next, clothes), next.FormModelPath)));
        }
        // Goes backwards, so that removing an entry doesn't shift those still to be looked at.
        for (var i = dressing.Count - 1; i >= 0; i--)
        {
            var (who, read) = dressing[i];
            if (!read.IsCompleted)
                continue;
            dressing.RemoveAt(i);
            // Time has passed since the read began: whoever has gone or shows a die model by now
            // is left alone. A failed read counts as completed too, so the rebuild still follows
            // it.
            if (who is { Gone: false, ShowsDieModel: false })
                ZyrActors.Rebuild(data, who, "bRenx looks");
        }
    }

    void CheckSuits()
    {
        suitsSeen = World.EntityCount;
        // Within the fast period the next check is due after 0.1 s, otherwise after 1 s.
        nextSuits = Clock.Real + (Clock.Real < fastUntil ? SuitsFastEvery : SuitsCheckSeconds);
        foreach (var entity in World.Entities)
            if (entity.Kind == SpawnKind.Player)
                ZyrHeadMark.Refresh(entity);
        ZyrHeadMark.Refresh(World.Player);
    }

    bool Exists(string set)
    {
        // Without effect data the answer is no, but the set isn't noted as missing, so it is
        // looked up again once the data is there.
        if (World.Data is not { Effects: { } effects })
            return false;
        if (effects.Rows.ContainsKey(set) || effects.AniSets.ContainsKey(set))
            return true;
        // Add is true only the first time, which keeps the log to one line for each set until the
        // feature detaches.
        if (missingSuits.Add(set))
            Log.Info($"[ZyrMobile] the game has no {set}: capes stay");
        return false;
    }
}
