/*
 * Keeps what the client knows of the player's goods, sales and searches in step with the server.
 * MyItems rebuilds the registration and balance pages from a full list, and Notices afterwards
 * moves or drops single records as news arrives. Both return events for the caller to tell the
 * player about and display nothing themselves. The two ticket methods set the ticket flag and send
 * both sides back to their first page.
 */
namespace ZyrMobile.Net;

/// <summary>All that the player knows of the market.</summary>
public sealed class ConsignmentBook
{
    /// <summary>As many as the best ticket gives.</summary>
    const int MostPages = 5;

    public ConsignmentSearch Search { get; } = new();
    public ConsignmentRegistration Registration { get; } = new();
    public ConsignmentBalance Balance { get; } = new();

    /// <summary>Since the window opened.</summary>
    public bool SearchedOnce { get; set; }

    /// <summary>The whole list of the player's goods; it replaces what was known.</summary>
    /// <param name="now">Seconds of the server's clock.</param>
    public List<ConsignmentEvent> MyItems(IReadOnlyList<ConsignmentRecord> records, long now)
    {
        foreach (var pages in new[] { Registration.Pages, Balance.Pages })
        {
            // Resize alone would keep the records of the pages that stay, so the old ones go
            // first. The new pages must exist before the loop below, as Insert drops a record
            // whose page is missing.
            pages.Clear();
            pages.Resize(MostPages);
        }
        var events = new List<ConsignmentEvent>();
        // Each side numbers its own records from 1 in the order of the list: two goods on sale and
        // one sold get 1, 2 and 1.
        var (registered, sold) = (0, 0);
        foreach (var record in records)
        {
            switch (record.State)
            {
                case ConsignmentRecord.OnSale:
                    Registration.Pages.Insert(record, ++registered);
                    continue;
                case ConsignmentRecord.Sold:
                    Balance.Pages.Insert(record, ++sold);
                    events.Add(new(ConsignmentEvent.Sold, record.RefItemId, 0));
                    break;
                case ConsignmentRecord.TimeOver:
                    Registration.Pages.Insert(record, ++registered);
                    events.Add(new(ConsignmentEvent.TimeOver, record.RefItemId, 0));
                    break;
                default:
                    continue;
            }
            // Goods on sale and unknown states have already moved on to the next record. A sold or
            // expired one can give two events, its state first and then this warning.
            if (ConsignmentRules.DaysLeft(record.Time, now) is var days && ConsignmentRules.WarnsDeletion(days))
                events.Add(new(ConsignmentEvent.DeletionNear, record.RefItemId, days));
        }
        return events;
    }

    public List<ConsignmentEvent> Notices(IReadOnlyList<ConsignmentNotice> notices)
    {
        var events = new List<ConsignmentEvent>();
        foreach (var notice in notices)
            switch (notice.Kind)
            {
                case ConsignmentNotice.Sold:
                    events.Add(new(ConsignmentEvent.Sold, notice.RefItemId, 0));
                    // The record that Leave hands over changes sides, and Insert ignores a null.
                    // Its number follows all kept sales, also those behind the pages in use: after
                    // 7 sales it is 8.
                    Balance.Pages.Insert(Registration.Leave(notice), Balance.Pages.CountIn(Balance.Pages.Count) + 1);
                    break;
                case ConsignmentNotice.TimeOver:
                    events.Add(new(ConsignmentEvent.TimeOver, notice.RefItemId, 0));
                    Registration.Expired(notice);
                    break;
                case ConsignmentNotice.Deleted:
                    events.Add(new(ConsignmentEvent.Deleted, notice.RefItemId, 0));
                    Registration.Leave(notice);
                    Balance.Remove(notice.Id);
                    break;
            }
        return events;
    }

    /// <param name="pageCount">See <see cref="ConsignmentRules.TicketPages"/>; 0 changes no pages.</param>
    public void TicketStarted(byte pageCount)
    {
        Registration.Ticket = true;
        if (pageCount == 0)
            return;
        (Registration.Page, Balance.Page) = (0, 0);
        (Registration.PageCount, Balance.PageCount) = (pageCount, pageCount);
    }

    public void TicketEnded()
    {
        Registration.Ticket = false;
        (Registration.Page, Balance.Page) = (0, 0);
    }
}
