namespace ZyrMobile.Net;

/// <summary>A bad state of the player that is on, or was until now.</summary>
/// <param name="State">What is known of it; at least its bit.</param>
public readonly record struct AbnormalStateChange(uint Bit, bool On, bool WasOn, AbnormalState State, bool Endless);

/// <summary>The player's bad states, from two notices that each tell a part.</summary>
public sealed class AbnormalStateTracker
{
    readonly AbnormalState[] known = new AbnormalState[AbnormalStates.Count];

    public uint Bits { get; private set; }

    /// <summary>Takes all states with all that is to know of them.</summary>
    public void ApplyInfo(uint mask, IReadOnlyList<AbnormalState> states, List<AbnormalStateChange> changes)
    {
        Array.Clear(known);
        foreach (var state in states)
            if ((state.Bit & mask) != 0 && AbnormalStates.IndexOf(state.Bit) is >= 0 and var index)
                known[index] = state;
        Sync(mask, changes);
    }

    /// <summary>Takes all states, of which only levels are told.</summary>
    public void ApplyVitals(uint mask, IReadOnlyList<AbnormalState> levels, List<AbnormalStateChange> changes)
    {
        foreach (var state in levels)
            if ((state.Bit & mask & AbnormalStates.LevelMask) != 0 && AbnormalStates.IndexOf(state.Bit) is >= 0 and var index)
                known[index] = known[index] with { Level = state.Level };
        Sync(mask, changes);
    }

    /// <summary>Replaces the changes by one for each state that is on or was.</summary>
    public void Sync(uint mask, List<AbnormalStateChange> changes)
    {
        changes.Clear();
        for (var index = 0; index < known.Length; index++)
        {
            var bit = 1u << index;
            bool on = (mask & bit) != 0, wasOn = (Bits & bit) != 0;
            if (on || wasOn)
                changes.Add(new(bit, on, wasOn, known[index] with { Bit = bit }, on && wasOn && bit == AbnormalStates.TimeBomb));
        }
        Bits = mask;
    }

    public void Reset()
    {
        Array.Clear(known);
        Bits = 0;
    }
}
