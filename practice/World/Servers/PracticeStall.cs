namespace ZyrMobile.Practice.Servers;

/// <summary>A stall in the street. Its goods lie in the bag of their owner until they are sold.</summary>
sealed class PracticeStall(PracticeCharacter owner, string title)
{
    public PracticeCharacter Owner => owner;
    public string Title { get; set; } = title;
    public string Greeting { get; set; } = "";
    public bool Selling { get; set; }

    /// <summary>It stays when its owner leaves the world.</summary>
    public bool GoesOn { get; set; }

    /// <summary>Its goods are also found from afar.</summary>
    public bool IsInNetwork { get; set; }
    public SortedDictionary<byte, Lot> Lots { get; } = [];
    public List<PracticeCharacter> Visitors { get; } = [];

    /// <param name="Place">In its owner's bag.</param>
    /// <param name="Price">Of one piece.</param>
    public readonly record struct Lot(byte Place, ushort Count, ulong Price)
    {
        public UInt128 Cost => (UInt128)Count * Price;
    }
}
