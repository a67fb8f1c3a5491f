namespace ZyrMobile.Data;

/// <summary>One item wherever it lies: worn, in a bag, a storage, a shop window or a chat link.</summary>
public sealed class ZyrItem
{
    /// <summary>Bit 0 rents for a period, bit 1 by a meter.</summary>
    public uint RentType { get; set; }
    public ushort RentCanDelete { get; set; }
    public uint RentPeriodBegin { get; set; }
    public uint RentPeriodEnd { get; set; }
    public ushort RentCanRecharge { get; set; }
    /// <summary>Meter seconds as received.</summary>
    public uint RentMeterRate { get; set; }
    /// <summary>Milliseconds left on the meter; -1 before it is first counted.</summary>
    public long RentMeterMs { get; set; } = -1;
    /// <summary>Clock reading of the meter's last step.</summary>
    public double RentMeterBase { get; set; } = double.NaN;

    public uint RefItemId { get; set; }
    public RefObject? Ref { get; set; }
    public byte Plus { get; set; }
    public ulong Variance { get; set; }
    /// <summary>For a devil's spirit the timer word as received.</summary>
    public uint Durability { get; set; }
    public List<MagParam> MagParams { get; private set; } = [];
    public List<ItemBinding> Bindings { get; private set; } = [];
    /// <summary>Made from shop data, not from a server's record.</summary>
    public bool StoreBlock { get; set; }

    public ushort Stack { get; set; } = 1;
    public byte Assimilation { get; set; }
    public uint Amount { get; set; }
    public ushort NamedId { get; set; }
    public string Name { get; set; } = "";

    /// <summary>Of a pet scroll: 1 not yet summoned, 2 and 3 rental runs, 4 expired.</summary>
    public byte CosState { get; set; }
    public long UseTimeLeftMs { get; set; }
    /// <summary>Clock reading from which the use time was last counted.</summary>
    public double UseTimeBase { get; set; } = double.NaN;
    public bool UseTimeRunning { get; set; }
    /// <summary>Bag place of the devil's spirit that an extension is being used on.</summary>
    public int UseTargetIndex { get; set; } = -1;
    public uint CosRefObjId { get; set; }
    public string CosName { get; set; } = "";
    /// <summary>Unique id of the summoned pet, set by the client.</summary>
    public uint CosUid { get; set; }
    public uint CosRentSeconds { get; set; }
    public List<CosJob> CosJobs { get; private set; } = [];

    public bool IsEmpty => RefItemId == 0;

    /// <summary>Whether it is the one that was meant before. A stack may have been told anew; another sword or pet of the kind may be a better one.</summary>
    public bool IsStill(ZyrItem? meant) => this == meant || Ref is { Type.IsEtc: true } && RefItemId == meant?.RefItemId;

    /// <summary>The plus that names show: the item's own and its advanced elixirs'.</summary>
    public byte DisplayPlus
    {
        get
        {
            var plus = Plus;
            foreach (var binding in Bindings)
                if (binding.Type == ItemBinding.AdvancedElixir)
                    plus += (byte)binding.Value;
            return plus;
        }
    }

    public byte AdvancedElixirPlus
    {
        get
        {
            var at = Bindings.FindLastIndex(static binding => binding.Type == ItemBinding.AdvancedElixir);
            return at < 0 ? (byte)0 : (byte)Bindings[at].Value;
        }
    }

    /// <summary>What sits in socket 0 to 2.</summary>
    public bool TryGetSocket(int slot, out ItemBinding binding)
    {
        var at = slot is < 0 or > 2 ? -1 : Bindings.FindLastIndex(each => each.Type == ItemBinding.Socket && each.Slot == slot);
        binding = at < 0 ? default : Bindings[at];
        return at >= 0;
    }

    /// <summary>A copy with lists of its own.</summary>
    public ZyrItem Copy()
    {
        var copy = (ZyrItem)MemberwiseClone();
        copy.MagParams = [.. MagParams];
        copy.Bindings = [.. Bindings];
        copy.CosJobs = [.. CosJobs];
        return copy;
    }
}

/// <summary>A magic option's id and value.</summary>
public readonly record struct MagParam(uint Type, uint Value);

/// <summary>Something set into an item: a socket stone or an advanced elixir.</summary>
public readonly record struct ItemBinding(byte Type, byte Slot, uint Id, uint Value)
{
    public const byte Socket = 1, AdvancedElixir = 2;
}

/// <summary>A timed job of a pet.</summary>
public readonly record struct CosJob(byte Category, uint JobId, uint KeepSeconds, uint Extra, byte ExtraFlag);
