using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Market;

namespace ZyrMobile.Stage.Game;

// What happens to the player's goods while he is elsewhere, and his ticket for more of them.
public sealed partial class ZyrConsignmentFeature
{
    const double LongestTicket = 366 * 86_400;

    ConsignmentAlarmWindow? alarm;

    /// <summary>When the icon comes or goes next; 0 while it stands still.</summary>
    double blinksAt;

    /// <summary>When something last came to the player's list or left it.</summary>
    double changedAt = double.NegativeInfinity;

    void ListenToNews()
    {
        On(ConsignmentProtocol.Notice, packet =>
        {
            Tell(Book.Notices(ConsignmentProtocol.ReadNotices(packet)));
            ShowNews();
        });
        On(ConsignmentProtocol.MyItems, packet =>
        {
            if (IsDone(packet))
                Tell(Book.MyItems(ConsignmentProtocol.ReadMyItems(packet), Now));
        });
        On(ConsignmentProtocol.TicketStart, packet =>
        {
            var ticket = ShowTicket(packet);
            Book.TicketStarted(ConsignmentRules.TicketPages(ticket));
            World.AlarmGuides?.Add(AlarmGuideIds.OpenMarket, AlarmGuidePictures.OpenMarket.Picture, AlarmGuidePictures.OpenMarket.Glow, OpenAlarm);
            ShowNews();
        });
        On(ConsignmentProtocol.TicketStatus, packet => ShowTicket(packet));
        On(ConsignmentProtocol.TicketEnd, _ =>
        {
            ForgetTicket();
            Book.TicketEnded();
            ShowNews();
        });
    }

    void ForgetNews()
    {
        ForgetTicket();
        alarm?.Dispose();
        alarm = null;
    }

    void ForgetTicket()
    {
        World.Buffs?.Board?.RemoveTimer(ConsignmentRules.BoardKind);
        World.AlarmGuides?.Remove(AlarmGuideIds.OpenMarket);
        blinksAt = 0;
    }

    void ShowNews()
    {
        changedAt = Clock.UnscaledTime;
        // What the player searches keeps his order.
        if (window is { Tab: not ConsignmentWindow.SearchTab })
        {
            var picked = Book.Registration.PickedRecord;
            window.Sort(window.Tab, 0);
            // While nothing is picked, "Take back" means everything.
            Book.Registration.PickAgain(picked);
        }
        alarm?.Changed();
    }

    void Tell(List<ConsignmentEvent> events)
    {
        foreach (var news in events)
        {
            var item = World.Data?.Items?.Get(news.RefItemId);
            World.SystemLine(GameTextFormat.FillByKind(Text(news.Key), [item == null ? "" : World.Data!.DisplayName(item) ?? item.CodeName], [news.Days]), SystemLineKind.Plain);
            if (news.Blinks && blinksAt == 0 && alarm is not { IsOpen: true } && World.AlarmGuides?.Has(AlarmGuideIds.OpenMarket) == true)
                blinksAt = Clock.Real;
        }
    }

    /// <summary>The icon blinks from the first news until the player has looked.</summary>
    void Blink()
    {
        if (blinksAt == 0 || Clock.Real < blinksAt || World.AlarmGuides is not { } guides)
            return;
        blinksAt = Clock.Real + ConsignmentRules.BlinkStep;
        guides.SetShown(AlarmGuideIds.OpenMarket, !guides.IsShown(AlarmGuideIds.OpenMarket));
    }

    RefObject? ShowTicket(Packet packet)
    {
        var id = ConsignmentProtocol.ReadTicket(packet, out var seconds);
        var ticket = World.Data?.Items?.Get(id);
        if (ticket != null)
            World.Buffs?.Board?.SetTimer(ConsignmentRules.BoardKind, ConsignmentRules.TicketIcon(ticket), seconds == 0 ? 0 : Clock.Real + Math.Min(seconds, LongestTicket),
                ConsignmentRules.TicketSpanSeconds(ticket), left => ConsignmentRules.TicketTooltip(World.Data?.DisplayName(ticket), left, Text));
        return ticket;
    }

    void OpenAlarm()
    {
        if (World is not { HudRoot: not null, Ui: not null })
            return;
        alarm ??= new(World.Windows()!, this);
        alarm.Open();
        // Whoever has read the news needs no sign of them.
        World.AlarmGuides?.SetShown(AlarmGuideIds.OpenMarket, blinksAt == 0 || !alarm.IsOpen);
        blinksAt = 0;
    }

    internal void OnAlarmClosed() => World.AlarmGuides?.SetShown(AlarmGuideIds.OpenMarket, true);
}
