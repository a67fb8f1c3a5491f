/*
 * Puts a join request before the leader and sends back exactly one of three answers: accept,
 * refuse or no reply. Open stores the request and the time, and Redraw fills in who is asking. The
 * buttons, Confirm and the time limit in Tick all end in Answer, which clears the request, closes
 * the box and sends.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks the leader whether somebody may join. Without an answer the server is told that there was none.</summary>
public sealed class PartyJoinRequestBox(PartyContext party) : PartyBox(party, "Party join request", 360, 315)
{
    /// <summary>
    /// Seconds; PartyJoinProgressBox fills its bar by the same limit, so both sides count alike.
    /// </summary>
    public const double AnswerSeconds = 10;

    const string Part = "GDR_PARTYMATCH_REQ_JOIN_";

    PcText? description, level, race, place, guild;
    Picture? mastery1, mastery2;
    /// <summary>
    /// Null when nothing waits for an answer, which keeps Tick and Confirm from answering twice.
    /// </summary>
    PartyJoinRequest? request;
    double openedAt;

    // Whoever closes his bag by that key refuses nobody.
    protected override bool TakeEscape() => false;
    protected override string LayoutFile => "ifpartymatchreqjoin.txt";
    protected override string Title => Party.Text("UIIT_PAG_PARTYMATCH_JOINREQUEST", "Join request sent");

    /// <summary>A request that is open already is replaced and gets no answer.</summary>
    public void Open(PartyJoinRequest asked)
    {
        (request, openedAt) = (asked, Clock.Real);
        Open();
        // A click that was meant for the one before lets nobody in.
        if (WasOpen)
            Guard();
        Changed();
    }

    public void Tick()
    {
        if (request != null && Clock.Real - openedAt >= AnswerSeconds)
            Answer(PartyProtocol.AnswerNoReply);
    }

    /// <returns>False without a request.</returns>
    public bool Confirm()
    {
        if (!IsOpen || request == null)
            return false;
        Answer(PartyProtocol.AnswerAccept);
        return true;
    }

    protected override void Built(PcWindow window)
    {
        description = Description(window, Part + "DESC_PML", 322, 35);
        (level, race, place, guild) = (Value("LEVEL"), Value("RACE"), Value("POS"), Value("GUILD"));
        (mastery1, mastery2) = (Mastery("MASTERY_01"), Mastery("MASTERY_02"));
        window.Use(Part + "OK_BTN", () => Answer(PartyProtocol.AnswerAccept));
        window.Use(Part + "CANCEL_BTN", () => Answer(PartyProtocol.AnswerRefuse));

        // A control that the layout lacks gives null, and that field stays unused.
        Picture? Mastery(string name) => window[Part + name] is { } rect ? PageKit.Picture(rect, "Mastery") : null;

        PcText? Value(string name)
        {
            var label = PartyUi.Label(window[Part + name]);
            label?.Alignment = Alignment.MiddleRight;
            return label;
        }
    }

    protected override void Redraw(PcWindow window)
    {
        // Without a request the controls keep what they showed before.
        if (request is not { Member: var member })
            return;
        var asks = Party.Text("UIIT_STT_PARTYMATCH_JOIN_REQUEST", "[%s]has requested to join this party. Confirm?");
        PageKit.Set(description, GameMarkup.ToRich(PageKit.Printf(asks, ZyrUi.Plain(member.Name))));
        PageKit.Set(level, member.Level.ToString());
        PageKit.Set(race, Party.RaceName(Party.CountryOf(member.RefObjId)));
        // The region's number is the text's key. The cast makes it unsigned, so -1 would look for
        // "65535".
        PageKit.Set(place, Party.Text(((ushort)member.Region).ToString(CultureInfo.InvariantCulture)));
        PageKit.Set(guild, request.ShowsGuild ? member.Guild : "");
        // A mastery of 0 or one that the game files lack has no icon.
        PageKit.Show(mastery1, Party.Mastery(request.Mastery1)?.Icon);
        PageKit.Show(mastery2, Party.Mastery(request.Mastery2)?.Icon);
    }

    void Answer(byte answer)
    {
        // The request is taken out before Close, so nothing that runs on closing finds it still
        // open. With an id of 0 on either side the box only closes and nothing is sent.
        var asked = request;
        request = null;
        Close();
        if (asked is { RequestId: not 0, JoinerId: not 0 })
            Party.Send(PartyProtocol.MatchJoinAnswer(asked.RequestId, asked.JoinerId, answer));
    }
}
