using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Takes keepsakes for the collection book, each one once.</summary>
sealed class KeepsakeAnswers : ISubject
{
    public bool Use(ServerClient client, PracticeCharacter who, Goods goods, byte place, Packet request)
    {
        if (KeepsakeTables.Keepsakes.All(keepsake => keepsake.Item != goods.Item))
            return false;
        if (!who.Keepsakes.Add(goods.Item))
        {
            client.RefuseUse();
            return true;
        }
        client.Used(place, who.Belongings.UseOne(place), goods.Type);
        return true;
    }

    /// <summary>What he has registered: a word of bits for each theme.</summary>
    public static void Write(Packet packet, PracticeCharacter who)
    {
        var themes = KeepsakeTables.Keepsakes.GroupBy(static keepsake => keepsake.Theme).ToList();
        packet.WriteUInt32(themes.Count);
        foreach (var theme in themes)
            packet.WriteUInt32Array<uint>([theme.Key, 0, theme.Where(keepsake => who.Keepsakes.Contains(keepsake.Item)).Aggregate(0u, static (word, keepsake) => word | CollectionBook.BitOf(keepsake.Index))]);
    }
}
