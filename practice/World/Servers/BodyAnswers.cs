using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>A scroll that gives its reader another body.</summary>
sealed class BodyAnswers(Village village) : ISubject
{
    public bool Use(ServerClient client, PracticeCharacter who, Goods goods, byte place, Packet request)
    {
        if (goods.Item != Names.Objects.BodyScroll)
            return false;
        request.ReadUInt16();
        var (body, scale) = (request.ReadUInt32(), request.ReadUInt8());
        var woman = Names.Objects.WithoutFace(body) is Names.Objects.WomanEast or Names.Objects.WomanWest;
        var wasWoman = Names.Objects.WithoutFace(who.Body) is Names.Objects.WomanEast or Names.Objects.WomanWest;
        var isDressed = who.Belongings.Avatars.Count > 0 || who.Belongings.Worn.Any(static worn => worn.Key is < 6 or 8);
        if (Names.Objects.WithoutFace(body) is < Names.Objects.ManEast or > Names.Objects.WomanWest || woman != wasWoman && isDressed)
        {
            client.RefuseUse(SkinChange.DressedMessage);
            return true;
        }
        (who.Body, who.Scale) = (body, scale);
        client.Used(place, who.Belongings.UseOne(place), goods.Type);

        var notice = Notices.Of(SkinChange.Changed, who);
        notice.WriteUInt32(body);
        var worn = who.Belongings.Worn.Select(static each => each.Value.Item).ToList();
        notice.WriteUInt8Array([scale, (byte)worn.Count]);
        foreach (var item in worn)
            notice.WriteUInt32(item);
        village.Tell(who, notice);
        return true;
    }
}
