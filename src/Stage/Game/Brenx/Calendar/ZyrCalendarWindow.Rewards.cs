/*
 * Builds and fills the window's reward page: two columns of slots that turn their pages together.
 * BuildRewards runs once from Build and makes the slots and the pager; ShowRewards runs at each
 * Redraw and hands every slot its reward, or null for an empty one. A slot remembers that reward,
 * and its tips and button look it up when they are used. A tap on the button goes to the feature,
 * and the page changes when the server's answer raises the version.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the player gets: for days in a row on the left, for all days together on the right.
public sealed partial class ZyrCalendarWindow
{
    static readonly byte[] rewardTypes = [CalendarProtocol.Continuity, CalendarProtocol.Accumulation];

    /// <summary>
    /// The first SlotsPerType slots belong to rewardTypes[0] and the rest to rewardTypes[1], an
    /// order that ShowRewards and the Slot constructor both rely on.
    /// </summary>
    readonly Slot[] slots = new Slot[2 * CalendarProtocol.SlotsPerType];
    readonly List<CalendarReward> onPage = new(CalendarProtocol.SlotsPerType);
    BrenxPager pager = null!;
    (CalendarData?, CalDate) shownFrom;
    int rewardPage;

    void BuildRewards(UiRect page)
    {
        var scale = Context.Scale;
        var headers = new[] { ("BRENX_UI_DAILY_CALENDAR_REWARD_CONTINUITY", "Continuity days"), ("BRENX_UI_DAILY_CALENDAR_REWARD_ACCUMULATION", "Accumulation days") };
        foreach (var (i, (key, name)) in headers.Index())
        {
            var x = 20 + 283 * i;
            BrenxTitleUi.Picture(page, $"Present {i}", Event + "present_wnd.ddj", x, 86, 276, 284, scale);
            BrenxTitleUi.Text(page, Context.Say(key, name), Alignment.MiddleCenter, x, 88, 276, 27, Vector4.One, scale);
        }
        for (var i = 0; i < slots.Length; i++)
            slots[i] = new(page, i, Context, feature);

        pager = new(page, 13, 387, 580, scale, bold: false, chosen =>
        {
            // The page number is no part of Revision, so Changed has to report it.
            rewardPage = chosen;
            Changed();
        });
    }

    void ShowRewards()
    {
        var rewards = feature.Data.Rewards;
        // Another calendar or another month starts again at the first page. An answer about one
        // reward changes the same Data object, so the player stays on his page after receiving
        // something.
        if (shownFrom != (feature.Data, feature.Data.ShownMonth))
            (shownFrom, rewardPage) = ((feature.Data, feature.Data.ShownMonth), 0);
        foreach (var (i, type) in rewardTypes.Index())
        {
            // Both types use the one list, so a type's slots must be filled before the next call.
            CalendarProtocol.PageOf(rewards, type, rewardPage, onPage);
            for (var row = 0; row < CalendarProtocol.SlotsPerType; row++)
                slots[i * CalendarProtocol.SlotsPerType + row].Show(row < onPage.Count ? onPage[row] : null);
        }
        pager.Show(rewardPage, CalendarProtocol.RewardPages(rewards));
    }

    sealed class Slot
    {
        readonly ZyrCalendarFeature feature;
        readonly string dayWord;
        readonly PcText days;
        readonly Picture icon, star;
        readonly Button receive;
        CalendarReward? shown;

        public Slot(UiRect page, int index, WindowContext context, ZyrCalendarFeature feature)
        {
            var scale = context.Scale;
            // The slot with index SlotsPerType is the first of the right column: x is 307, and the
            // remainder 0 gives y 116. Each further row lies 50 pixels lower.
            var (x, y) = (index < CalendarProtocol.SlotsPerType ? 24 : 307, 116 + 50 * (index % CalendarProtocol.SlotsPerType));
            var name = $"Slot {index}";
            (this.feature, dayWord) = (feature, context.Say("PARAM_DAY", ""));
            BrenxTitleUi.Picture(page, name, Event + "item_tab.ddj", x, y, 268, 47, scale);
            days = BrenxTitleUi.Text(page, "", Alignment.MiddleCenter, x + 8, y + 6, 58, 34, Vector4.One, scale);
            icon = BrenxTitleUi.Picture(page, name + " icon", null, x + 104, y + 7, 30, 30, scale);
            // Reads the shown field at the time of the tip, so the text follows the pages although
            // it is set up only once.
            Explain(icon, () => shown == null ? null : CalendarProtocol.RewardTip(shown.Data, feature.ItemName(shown.RefItemId), shown.OptLevel));
            // An empty slot passes 0, which Receive ignores.
            receive = BrenxTitleUi.TextButton(page, name + " receive", ButtonDdj, x + 174, y + 11, 85, 24, context.Say("BRENX_UI_DAILY_CALENDAR_REWARD_RECEIVE", "Receive"), scale,
                () => feature.Receive(shown?.Id ?? 0));
            star = BrenxTitleUi.Picture(page, name + " star", @"interface\event\premium_star.ddj", x + 78, y + 16, 12, 12, scale);
            Explain(star, () => context.Say("BRENX_UI_DAILY_CALENDAR_PREMIUM_INFO", "Info on how to get premium calendar"));

            void Explain(Picture picture, Func<string?> text)
            {
                ControlTip.On(picture.Rect, text, scale, blockClick: true);
                ControlTip.Tap(picture.Rect, text, scale);
            }
        }

        public void Show(CalendarReward? reward)
        {
            shown = reward;
            days.Text = reward == null ? "" : string.Create(CultureInfo.InvariantCulture, $"{reward.Days}{dayWord}");
            icon.Texture = reward == null ? null : feature.ItemIcon(reward.RefItemId);
            // A reward whose item has no icon hides the whole control, not only its picture.
            icon.Owner.ActiveSelf = icon.IsEnabled = icon.Texture != null;
            star.Owner.ActiveSelf = reward is { Premium: true };
            receive.Owner.ActiveSelf = reward != null;
            // A reward that can't be received yet keeps its button, which then takes no taps.
            receive.Interactable = reward is { Receivable: true };
        }
    }
}
