using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Which of the union's buttons the player may use.</summary>
/// <param name="Apply">Invite a guild.</param>
/// <param name="Secede">Leave the union.</param>
/// <param name="Expel">Put a guild out of it.</param>
public readonly record struct UnionButtons(bool Apply, bool Secede, bool Expel);

/// <summary>Rules of the union of guilds, and the notice about changed crests.</summary>
public static partial class UnionProtocol
{
    public const ushort CrestChanged = 0x3257;

    public const uint LeaderRowArgb = 0xFFFFB451, RowArgb = 0xFFFFFFFF;
    public const string RowLevelKey = "UIIT_STT_LV_LEVEL";

    public const byte InviteBox = 29;
    public const int InviteBoxWidth = 470, InviteBoxHeight = 144, InviteTextShift = 76, InviteButtonShift = 81;

    public const string InviteTitleKey = "UIIT_STT_GUILD_RESPECT_ALLY_JOIN", InviteTextKey = "UIIT_MSG_QUESTION_GUILD_RESPECT_ALLY_JOIN";
    public const string SecedeTitleKey = "UIIT_STT_GUILD_RESPECT_ALLY_EXIT", SecedeTextKey = "UIIT_MSG_GUILD_QUESTION_ALLY_EXIT";
    public const string ExpelTitleKey = "UIIT_STT_GUILD_RESPECT_ALLY_EXPULSION", ExpelTextKey = "UIIT_MSG_QUESTION_GUILD_RESPECT_ALLY_EXPEL";

    public static UnionButtons Buttons(Guild? guild, string? myName)
    {
        if (guild is not { Exists: true } || !guild.IsMaster(myName))
            return default;
        if (!guild.InUnion || guild.UnionMaster is not { } leading)
            return new(Apply: true, Secede: false, Expel: false);
        var leads = leading.MasterName == (myName ?? "");
        return new(Apply: leads, Secede: true, Expel: leads);
    }

    /// <summary>Who is asked: a player himself, or the rider of a chosen pet; 0 for nobody.</summary>
    public static uint InviteId(bool selected, bool isMe, bool isPlayer, bool isCos, uint uniqueId, uint riderUid) =>
        !selected || isMe ? 0 : isPlayer ? uniqueId : isCos ? riderUid : 0;

    /// <param name="kind">1 a guild's crest, 2 a union's.</param>
    public static bool TryApplyCrest(Packet? packet, Guild guild, out byte kind, out uint revision)
    {
        const byte ofGuild = 1, ofUnion = 2;

        ArgumentNullException.ThrowIfNull(guild);
        var read = new KeepReader(packet);
        (kind, revision) = (read.U8(), 0);
        if (kind is not (ofGuild or ofUnion))
            return !read.Missed;
        var id = read.U32();
        var name = "";
        if (kind == ofGuild)
            name = read.Text();
        else
            for (var count = read.Count(sizeof(ushort)); count > 0; count--)
                read.Text();
        revision = read.U32();
        if (read.Missed)
            return false;
        if (kind == ofGuild && guild.Exists && guild.Name == name)
            guild.CrestRevision = revision;
        else if (kind == ofUnion && guild.UnionId == id)
            guild.UnionCrestRevision = revision;
        return true;
    }
}
