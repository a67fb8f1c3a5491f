using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Gives people other looks: bosses their forms, players the outfits of a war and what belongs to an hour.</summary>
public sealed class ZyrTransformFeature : WorldFeature
{
    const int MostWaiting = 64;
    const byte NoTeam = 255;

    // Of the fortresses: after these everybody dresses anew.
    readonly List<byte> notices = [];
    readonly List<uint> guildChanges = [];
    int option;

    static int Option => ZyrOptions.Current.Video[ZyrOptions.Current.Profile].Values[OptionSet.OptimizeOutfitSlot];

    public override void Tick(float deltaTime)
    {
        if (World.Data is not { } data)
            return;
        ZyrBossForm.Tick(data);
        ZyrVisualClock.Tick(data, World.Entities, World.Player);
        foreach (var kind in notices)
            DressAll(gated: kind is FortressBook.WarBegins or FortressBook.Defenders);
        notices.Clear();
        if (guildChanges.Count == MostWaiting)
        {
            // Some may have been left out.
            guildChanges.Clear();
            DressAll(gated: false);
        }
        foreach (var uid in guildChanges)
            if (uid == World.Me?.UniqueId)
                DressAll(gated: true);
            else if (World.Find(uid) is { } entity)
                ZyrOptimizeCloth.Apply(entity);
        guildChanges.Clear();
    }

    protected override void Attached()
    {
        ZyrVisualClock.Begin();
        ZyrOptimizeCloth.Data = World.Data;
        option = Option;
        Observe(FortressBook.Opcode, OnFortress);
        Observe(PkRules.GuildTag, OnGuildTag);
        // Who is whose friend is told with these, which may come after the fortresses.
        Observe(GuildProtocol.InfoEnd, _ => notices.Add(FortressBook.Defenders));
        Observe(GuildProtocol.UnionInfo, _ => notices.Add(FortressBook.Defenders));
        Listen(() => ZyrOptions.Changed += OnOptions, () => ZyrOptions.Changed -= OnOptions);
    }

    protected override void Detached()
    {
        ZyrBossForm.Clear();
        ZyrOptimizeCloth.Clear();
        notices.Clear();
        guildChanges.Clear();
    }

    void OnFortress(Packet packet)
    {
        if (packet.RemainingRead() > 0 && packet.ReadUInt8() is (FortressBook.List or FortressBook.WarEnds or FortressBook.WarBegins or FortressBook.Defenders) and var kind && !notices.Contains(kind))
            notices.Add(kind);
    }

    void OnGuildTag(Packet packet)
    {
        if (guildChanges.Count < MostWaiting && PkRules.TryReadGuildTag(packet, out var uid, out _, out _, out _, out _))
            guildChanges.Add(uid);
    }

    void OnOptions()
    {
        if (option == Option)
            return;
        option = Option;
        DressAll(gated: true);
    }

    void DressAll(bool gated) =>
        ZyrOptimizeCloth.RedressAll(gated, World.Me?.PkFlag ?? NoTeam, World.FortressWarHere);
}
