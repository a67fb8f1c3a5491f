using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the other player changes at the last moment.
public sealed partial class ZyrExchangeWindow
{
    const uint White = 0xFFFFFFFF;

    double changedAt;

    /// <summary>Takes the open question back.</summary>
    Action? question;

    bool IsChangeUnseen => Clock.UnscaledTime - changedAt < ExchangeProtocol.ExchangeButton.UnseenSeconds;

    /// <summary>Tells each change of the partner's offer once the player has confirmed his own.</summary>
    void TellChanges()
    {
        if (drawn.Same(partner))
            return;
        changedAt = Clock.UnscaledTime;
        // An answer to it would be about what isn't there any more.
        question?.Invoke();
        if (button.MineConfirmed || button.Pending)
        {
            var headline = $"{partnerName} has changed the offer!";
            Banner(NotifyKind.Warning, headline);
            Tell(headline, warning);
            foreach (var line in Differences(drawn))
                Log(line, warning);
        }
        drawn.Take(partner);
    }

    void AskAboutChange()
    {
        if (question != null)
            return;
        List<(string? Text, uint Argb)> lines = [($"{partnerName} has changed the offer since you confirmed yours.", White)];
        lines.AddRange(Differences(agreed).Select(static line => ((string?)line, Red)));
        lines.Add(("Accept it as it is now?", White));
        question = () =>
        {
            question = null;
            (ui.Box as ZyrMessageBox)?.CloseSimple(Answer);
        };
        if (ui.Box is ZyrMessageBox box)
            box.AskSimpleArgb(null, lines, Answer);
        else
            ui.Box.Ask(string.Join('\n', lines.Select(static line => line.Text)), null, null, Answer);

        void Answer(bool yes)
        {
            // Taken back: what it was about has changed.
            if (question == null)
                return;
            question = null;
            if (!yes || !IsOpen)
                return;
            agreed.Take(partner);
            PressExchange();
        }
    }

    IEnumerable<string> Differences(SeenOffer before)
    {
        const int mostNamed = 4;

        if (before.Gold != partner.Gold)
            yield return $"Gold: {GoldText.Format(partner.Gold)} instead of {GoldText.Format(before.Gold)}";
        var (gone, come) = before.Compare(partner);
        if (gone.Count > 0)
            yield return "Taken away: " + Names(gone);
        if (come.Count > 0)
            yield return "New: " + Names(come);

        string Names(List<ZyrItem> items) => string.Join(", ", items.Take(mostNamed).Select(item => ui.Describe(item))) +
            (items.Count > mostNamed ? $" and {items.Count - mostNamed} more" : "");
    }
}
