namespace ZyrMobile.Net;

/// <summary>Empties a transport at a trade store, one slot a request.</summary>
public sealed class SpecialtyAllSell
{
    public const int Pages = 7, SlotsPerPage = 28;

    /// <summary>Seconds that the server has for each answer.</summary>
    public const float AnswerSeconds = 5;

    public bool Running { get; private set; }

    /// <summary>Where it stands; −1 while it rests.</summary>
    public int Page { get; private set; } = -1;
    public int Slot { get; private set; } = -1;

    /// <summary>The transport and who buys.</summary>
    public uint Cos { get; private set; }
    public uint Npc { get; private set; }

    /// <summary>An answer came.</summary>
    public bool StepDue { get; private set; }

    public static bool CanAsk(bool calculatorOpen, bool specialtyLocked, bool asked) => specialtyLocked && !calculatorOpen && !asked;
    public static bool ButtonEnabled(bool specialtyLocked, bool hasGoods, bool disabled) => specialtyLocked && hasGoods && !disabled;

    public void Start(uint transportUid, uint npcUid) => (Running, StepDue, Page, Slot, Cos, Npc) = (true, false, 0, 0, transportUid, npcUid);
    public void Stop() => (Running, StepDue, Page, Slot) = (false, false, -1, -1);

    /// <summary>Finds what to sell next, and stops when there is nothing left.</summary>
    /// <param name="stackAt">Gives 0 for an empty slot.</param>
    public bool Step(Func<int, int>? stackAt, out byte slot, out ushort count)
    {
        (slot, count, StepDue) = (0, 0, false);
        if (!Running)
            return false;
        // It comes back to the slot that it sold last, which may hold more.
        for (var index = Page * SlotsPerPage + Slot; stackAt != null && index < Pages * SlotsPerPage; index++)
            if (stackAt(index) is > 0 and var stack)
            {
                (Page, Slot) = Math.DivRem(index, SlotsPerPage);
                (slot, count) = ((byte)index, (ushort)Math.Min(stack, ushort.MaxValue));
                return true;
            }
        Stop();
        return false;
    }

    /// <returns>True when the answer was about this sale.</returns>
    public bool Answered(uint transportUid)
    {
        if (!Running || transportUid != Cos)
            return false;
        return StepDue = true;
    }

    public bool TakeDueStep(Func<int, int>? stackAt, out byte slot, out ushort count)
    {
        (slot, count) = (0, 0);
        return StepDue && Step(stackAt, out slot, out count);
    }
}
