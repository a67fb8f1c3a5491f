namespace ZyrMobile.Net;

/// <summary>The clock of one quest. It ends at a moment of the real clock, as the server's does, however long frames take.</summary>
public sealed class QuestSlotTimer
{
    // Whole seconds come late by up to one, and packets take their time.
    const double SameEnd = 2;

    double endsAt = double.PositiveInfinity;
    long told = long.MaxValue;

    /// <param name="time">What is left, packed.</param>
    /// <param name="now">Seconds of a clock that never stops.</param>
    public void Start(uint time, double now)
    {
        var end = time == QuestTime.NoLimit ? double.PositiveInfinity : now + QuestTime.TotalSeconds(time);
        // News of a task repeat how long there is, and begin nothing anew.
        if (!(Math.Abs(end - endsAt) <= SameEnd))
            told = long.MaxValue;
        endsAt = end;
    }

    /// <summary>What is left, packed.</summary>
    public uint Time(double now) => double.IsPositiveInfinity(endsAt) ? QuestTime.NoLimit : QuestTime.Pack(SecondsLeft(now));

    /// <summary>The seconds to announce, each once; −1 for none.</summary>
    public long Announce(double now, uint worldId)
    {
        if (double.IsPositiveInfinity(endsAt) || SecondsLeft(now) is var left && left >= told)
            return -1;
        var isFirst = told == long.MaxValue;
        told = left;
        // What was left at the beginning is no news, and after the end there is none.
        return !isFirst && QuestTime.IsAnnounced(left, worldId) ? left : -1;
    }

    long SecondsLeft(double now) => Math.Max(0, (long)Math.Ceiling(endsAt - now));
}
