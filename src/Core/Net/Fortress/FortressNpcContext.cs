namespace ZyrMobile.Net;

/// <summary>What decides which lines somebody in a fortress offers.</summary>
public sealed class FortressNpcContext
{
    public uint Fortress { get; set; }

    /// <summary>The guild that holds it.</summary>
    public string Owner { get; set; } = "";
    public bool HasGuild { get; set; }
    public string MyGuild { get; set; } = "";
    public IReadOnlyList<string> UnionGuilds { get; set; } = [];

    /// <summary>The player's post, such as <see cref="FortressNpc.PostCommander"/>.</summary>
    public byte MyPost { get; set; }

    /// <summary>Whom the guild has hired, a bit each.</summary>
    public byte Hired { get; set; }

    /// <summary>0 for a gate that is shut, 2 for an open one.</summary>
    public ushort GateState { get; set; }

    // What the fortress has to offer.
    public bool HasForge { get; set; }
    public int SmithItems { get; set; }
    public int TrainerItems { get; set; }

    public bool OwnerSet => Owner.Length > 0;
    public bool Mine => HasGuild && OwnerSet && Owner == MyGuild;
    public bool Union => OwnerSet && UnionGuilds.Contains(Owner);
    public bool Commander => MyPost == FortressNpc.PostCommander;
    public bool SubCommander => MyPost == FortressNpc.PostSubCommander;
    public bool BattleManager => MyPost == FortressNpc.PostBattleManager;
    public bool MayMoveGate => Commander || SubCommander || BattleManager;
}
