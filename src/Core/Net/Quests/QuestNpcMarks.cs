namespace ZyrMobile.Net;

/// <summary>The marks of the quests, and above whom they stand.</summary>
public sealed class QuestNpcMarks
{
    public const byte FlagCharacter = 2, None = 0xFF;

    /// <summary>The kind above somebody who waits for the player to do what he has asked for.</summary>
    public const byte Waits = 2;

    public const int MaxMarks = 255;

    readonly SortedDictionary<uint, QuestMark> marks = [];
    readonly Dictionary<uint, byte> characters = [];

    public int Count => marks.Count;
    public IReadOnlyCollection<QuestMark> All => marks.Values;

    /// <summary>Unique ids of all who have one.</summary>
    public IReadOnlyCollection<uint> Characters => characters.Keys;

    public bool Add(QuestMark? mark)
    {
        if (mark == null || marks.Count == MaxMarks || !marks.TryAdd(mark.Id, mark))
            return false;
        Index();
        return true;
    }

    public bool Remove(uint id)
    {
        if (!marks.Remove(id))
            return false;
        Index();
        return true;
    }

    public void Clear()
    {
        marks.Clear();
        characters.Clear();
    }

    public bool TryGetKind(uint uniqueId, out byte kind)
    {
        if (characters.TryGetValue(uniqueId, out kind))
            return true;
        kind = None;
        return false;
    }

    /// <summary>The effects that show a kind.</summary>
    public static string EffectSet(byte kind) => kind switch
    {
        Waits => "SYSTEM_EXCLAMATION_GOING",
        3 => "SYSTEM_EXCLAMATION_END",
        4 => "SYSTEM_QUEST_MARK2",
        _ => "SYSTEM_EXCLAMATION_START",
    };

    // Of several marks above one head the first counts.
    void Index()
    {
        characters.Clear();
        foreach (var mark in marks.Values)
            if ((mark.Flags & FlagCharacter) != 0)
                characters.TryAdd(mark.Extra, mark.Kind);
    }
}
