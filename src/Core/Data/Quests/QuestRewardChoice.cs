namespace ZyrMobile.Data;

public readonly record struct QuestRewardChoiceItem(uint RefItemId, RefObject Item, ushort Count);

/// <summary>Whether the picked items can be taken.</summary>
public enum QuestRewardCheck { Ready, NothingPicked, TooFew, TooMany }

/// <summary>The items of a reward from which the player picks some.</summary>
public sealed class QuestRewardChoice
{
    public const int SlotsShown = 20, SlotsPerRow = 10, MaxItems = 64;

    readonly List<QuestRewardChoiceItem> items = [];
    readonly List<int> picked = [];

    public IReadOnlyList<QuestRewardChoiceItem> Items => items;

    /// <summary>In the order in which they were picked.</summary>
    public IEnumerable<uint> PickedIds => picked.Select(row => items[row].RefItemId);
    public IReadOnlyList<int> PickedRows => picked;

    /// <summary>How many must be picked; 0 when there is nothing to choose.</summary>
    public int PickCount { get; private set; }

    /// <param name="itemOf">Gives the item of a code name.</param>
    /// <param name="country">−1 when it isn't known.</param>
    public static QuestRewardChoice Build(QuestReward? reward, Func<string, RefObject?>? itemOf, int country, int gender)
    {
        var choice = new QuestRewardChoice();
        if (reward is not { HasReward: true, HasItemChoice: true })
            return choice;
        foreach (var (code, count) in reward.Items)
            if (choice.items.Count < MaxItems && itemOf?.Invoke(code) is { } item && IsForMe(item))
                choice.items.Add(new(item.Id, item, (ushort)Math.Min(count, ushort.MaxValue)));
        // One can't pick more than there is for this player.
        choice.PickCount = Math.Min(reward.ChoiceFlag, choice.items.Count);
        return choice;

        bool IsForMe(RefObject item) => reward.Choice0 == 0
            || (reward.Choice1 != 0 ? item.Country == country : reward.Choice3 == 0 || item.Item != null && item.Item.Gender == gender);
    }

    public bool IsPicked(int row) => picked.Contains(row);

    /// <returns>False when the pick doesn't change; the key says why, if the player should hear it.</returns>
    public bool Tap(int row, out string? refusalKey)
    {
        refusalKey = null;
        if ((uint)row >= (uint)items.Count || PickCount == 0)
            return false;
        if (PickCount == 1)
            picked.Clear();
        else if (picked.Remove(row))
            return true;
        else if (picked.Count >= PickCount)
        {
            refusalKey = "UIIT_STT_QUESTREWARD_MSG03";
            return false;
        }
        picked.Add(row);
        return true;
    }

    public QuestRewardCheck Check() => picked.Count == PickCount ? QuestRewardCheck.Ready
        : picked.Count > PickCount ? QuestRewardCheck.TooMany
        : picked.Count == 0 ? QuestRewardCheck.NothingPicked : QuestRewardCheck.TooFew;

    public static string? CheckKey(QuestRewardCheck check) => check switch
    {
        QuestRewardCheck.TooFew => "UIIT_STT_QUESTREWARD_MSG04",
        QuestRewardCheck.NothingPicked => "UIIT_STT_QUESTREWARD_MSG01",
        _ => null,
    };
}
