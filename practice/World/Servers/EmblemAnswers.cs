using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Whoever leads a guild gives it an emblem, or takes it away, by an item.</summary>
sealed class EmblemAnswers(GuildAnswers guilds) : ISubject
{
    const byte OfGuild = 1;

    public bool Use(ServerClient client, PracticeCharacter who, Goods goods, byte place, Packet request)
    {
        if (goods.Item is not (Names.Objects.Emblem or Names.Objects.EmblemEraser))
            return false;
        request.ReadUInt16();
        var registers = goods.Item == Names.Objects.Emblem;
        var guild = guilds.GuildOf(who);
        if (guild?.Find(who.Name)!.IsMaster != true || registers != (guild.Emblem == 0) || registers && request.RemainingRead() < CrestBitmap.Size)
        {
            client.RefuseUse();
            return true;
        }
        guild.Emblem = registers ? ++guild.LastEmblem : 0;
        client.Used(place, who.Belongings.UseOne(place), goods.Type);
        var changed = new Packet(UnionProtocol.CrestChanged);
        changed.WriteUInt8(OfGuild);
        changed.WriteUInt32(guild.Id);
        changed.WriteAscii(guild.Name);
        changed.WriteUInt32(guild.Emblem);
        guilds.Tell(guild, changed);
        return true;
    }
}
