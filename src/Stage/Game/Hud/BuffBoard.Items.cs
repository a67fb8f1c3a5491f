using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What is no buff: countdowns of other features, timed items and the server's level limit.
public sealed partial class BuffBoard
{
    static readonly Vector4 noMaxLevelPicture = new(0.3f, 0.5f, 0.8f, 0.8f);

    UiRect? maxLevel;
    string maxLevelText = "";

    /// <summary>Shows a countdown or renews it.</summary>
    /// <param name="kind">One of <see cref="BoardTimers"/>.</param>
    /// <param name="ends">0 keeps it full.</param>
    /// <param name="total">Seconds.</param>
    /// <param name="text">Its tooltip with so many milliseconds left.</param>
    public void SetTimer(byte kind, string? picture, double ends, double total, Func<long, string?> text, uint key = 0)
    {
        var icon = FindTimer(kind, key);
        if (icon != null)
            icon.View.SetPicture(picture);
        else if ((icon = Put(upper, new() { Kind = kind, Key = key }, picture)) == null)
            return;
        (icon.TimerText, icon.Ends, icon.Total) = (text, ends, total);
        Renew(icon);
    }

    public void RemoveTimer(byte kind, uint key = 0) => Drop(FindTimer(kind, key));
    public bool HasTimer(byte kind, uint key = 0) => FindTimer(kind, key) != null;

    public static string MaxLevelText(int level) => string.Create(CultureInfo.InvariantCulture, $"Max level of the current server is {level}.");

    /// <summary>Shows the server's level limit as the first icon.</summary>
    public void SetMaxLevelIcon(bool shown, string? tooltip)
    {
        maxLevelText = tooltip ?? "";
        if (shown && maxLevel == null)
            BuildMaxLevel();
        if (maxLevel != null)
            maxLevel.Owner.ActiveSelf = shown;
        if (!shown && maxLevel != null && ControlTip.Control == maxLevel)
            ControlTip.Hide();
        if (MaxLevelShown == shown)
            return;
        MaxLevelShown = shown;
        LayOut();
    }

    public void SetItem(BoardItemEntry? entry, string? picture)
    {
        if (entry == null)
            return;
        var icon = FindItem(entry.Kind, entry.ItemId);
        if (icon != null)
        {
            BoardItems.Update(icon.Item, entry);
            icon.View.SetPicture(picture);
        }
        else if ((icon = Put(upper, new() { Kind = entry.Kind, Key = entry.ItemId, Item = entry with { } }, picture)) == null)
            return;
        var item = icon.Item!;
        icon.View.SetPlayTime(BoardItems.RunPlayTime(item, 0, fighting: false, icon.View.PlayTime));
        (icon.Ends, icon.Total) = (Clock.Real + (item.TotalMs - item.ElapsedMs) / 1000d, item.TotalMs / 1000d);
        Renew(icon);
    }

    public void RemoveItem(byte kind, uint itemId) => Drop(FindItem(kind, itemId));
    public bool HasItem(byte kind, uint itemId) => FindItem(kind, itemId) != null;

    /// <summary>Notes that a request to pause an item or let it run is on its way, or was answered.</summary>
    public void SetItemLocked(byte category, uint itemId, bool locked)
    {
        foreach (var icon in upper)
            if (BoardItems.LockMatches(icon.Item, category, itemId))
            {
                icon.Item!.Locked = locked;
                RefillTip(icon);
            }
    }

    /// <summary>Writes an open tooltip of a timed item anew.</summary>
    public void RefreshItemTooltip()
    {
        if (explained?.Item != null)
            RefillTip(explained);
    }

    BoardIcon? FindTimer(byte kind, uint key) => upper.Find(icon => icon.IsTimer && icon.Item == null && BuffBoardRules.SameTimer(icon.Kind, icon.Key, kind, key));

    BoardIcon? FindItem(byte kind, uint itemId) => upper.Find(icon => icon.Item != null && icon.Kind == kind && icon.Key == itemId);

    void BuildMaxLevel()
    {
        maxLevel = PcLayoutBuilder.Place(Root, "ServerMaxLevel", 0, 0, MaxLevelBuff.Size, MaxLevelBuff.Size, scale);
        maxLevel.Owner.Index = 0;
        maxLevel.Owner.Add<Picture>(static picture =>
        {
            picture.Texture = ZyrUiTextures.Get(MaxLevelBuff.Picture);
            picture.Color = picture.Texture == null ? noMaxLevelPicture : Vector4.One;
        });
        ControlTip.Tap(maxLevel, () => maxLevelText, scale);
    }
}
