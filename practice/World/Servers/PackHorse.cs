using KestravaSecurityApi;

namespace ZyrMobile.Practice.Servers;

/// <summary>A beast of burden that follows its owner and carries his trade goods.</summary>
public sealed class PackHorse(uint id, PracticeCharacter owner) : Companion(id, Names.Objects.PackHorse, owner)
{
    /// <summary>What a trader pays for one: less than the whistle costs that calls it.</summary>
    public const int Worth = 100;

    /// <summary>Whoever had to leave one behind finds its load with the next.</summary>
    public override Saddlebags Load { get; } = owner.Notes.Of<PackSaddle>();
}

public sealed class PackSaddle : Saddlebags;

/// <summary>What a packhorse or piglet carries.</summary>
public class Saddlebags
{
    public const byte Size = 28;

    readonly SortedDictionary<byte, Goods> places = [];

    /// <summary>For the village's file; another build may have other goods.</summary>
    public Dictionary<byte, Goods> Places
    {
        get => new(places);
        set
        {
            places.Clear();
            foreach (var (place, goods) in value)
                if (Goods.Exists(goods.Item))
                    places[place] = goods;
        }
    }

    public bool IsEmpty => places.Count == 0;

    /// <summary>The place that took it, null when all are full.</summary>
    public byte? Add(Goods goods)
    {
        for (byte place = 0; place < Size; place++)
            if (places.TryAdd(place, goods))
                return place;
        return null;
    }

    /// <summary>The same, but it joins a stack that has room for all of it. Gives what lies there then.</summary>
    public (byte Place, Goods Whole)? Join(Goods goods)
    {
        foreach (var (place, there) in places)
            if (there.Item == goods.Item && there.Count + goods.Count <= there.Most)
                return (place, places[place] = there with { Count = there.Count + goods.Count });
        return Add(goods) is { } free ? (free, goods) : null;
    }

    /// <summary>Null when there aren't so many.</summary>
    public Goods? Take(byte place, uint count)
    {
        if (count == 0 || !places.TryGetValue(place, out var goods) || goods.Count < count)
            return null;
        Belongings.Keep(places, place, goods, goods.Count - count);
        return goods with { Count = count };
    }

    public bool Move(byte from, byte to, uint count) => to < Size && Belongings.Shift(places, from, places, to, count, static _ => true);

    /// <summary>Takes something out of its owner's bag, or gives it back.</summary>
    public bool Put(Belongings owner, byte from, byte to) => to < Size && owner.Store(from, places, to);
    public bool Give(Belongings owner, byte from, byte to) => owner.Fetch(places, from, to);

    public void Write(Packet packet)
    {
        packet.WriteUInt8Array([Size, (byte)places.Count]);
        foreach (var (place, goods) in places)
        {
            packet.WriteUInt8(place);
            CharacterRecords.WriteGoods(packet, goods);
        }
    }
}
