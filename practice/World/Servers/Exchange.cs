namespace ZyrMobile.Practice.Servers;

/// <summary>Two people who give each other things. Both offers lie in the bags of their owners until both have agreed.</summary>
sealed class Exchange(PracticeCharacter one, PracticeCharacter other)
{
    public Side One { get; } = new(one);
    public Side Other { get; } = new(other);

    public Side Of(PracticeCharacter who) => One.Who == who ? One : Other;
    public Side Against(PracticeCharacter who) => One.Who == who ? Other : One;

    /// <summary>Both still have the gold that they offer.</summary>
    public bool IsCovered => One.Gold <= One.Who.Belongings.Gold && Other.Gold <= Other.Who.Belongings.Gold;

    public bool HasRoom => Fits(One, Other) && Fits(Other, One);

    /// <summary>Everything changes hands at once, in the order in which the game reckons with it.</summary>
    public void Complete()
    {
        var (mine, theirs) = (One.Goods, Other.Goods);
        Give(One, theirs, Other.Gold);
        Give(Other, mine, One.Gold);
    }

    static bool Fits(Side taker, Side giver) => taker.Who.Belongings.Free.Count() + taker.Places.Count >= giver.Places.Count;

    // What comes takes the free places first, then those of what goes.
    static void Give(Side side, List<Goods> goods, ulong gold)
    {
        var belongings = side.Who.Belongings;
        var free = belongings.Free.Take(goods.Count).ToList();
        foreach (var place in side.Places.Values)
            belongings.Take(place);
        foreach (var (place, one) in free.Concat(belongings.Free.Except(free)).ToArray().Zip(goods))
            belongings.Put(place, one);
        belongings.Gold = belongings.Gold - side.Gold + gold;
    }

    public sealed class Side(PracticeCharacter who)
    {
        public PracticeCharacter Who => who;

        /// <summary>Places of the bag, by the slot of the exchange.</summary>
        public SortedDictionary<byte, byte> Places { get; } = [];
        public List<Goods> Goods => [.. Places.Values.Select(place => who.Belongings.Places[place])];
        public ulong Gold { get; set; }
        public bool Confirmed { get; set; }
        public bool Accepted { get; set; }
    }
}
