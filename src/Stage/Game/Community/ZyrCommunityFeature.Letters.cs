using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// A letter is under way until the server has taken it; one that it refuses opens again.
public sealed partial class ZyrCommunityFeature
{
    const string AlarmPictures = @"icon\etc\letteralarm_", NewLetterKey = "UIIT_MSG_LETTERERR_UNKNOWNLETTER", NewLetter = "You have a new message.";

    double sendLockedUntil = double.NegativeInfinity;
    (string Receiver, string Body, bool ToMany)? sent;
    readonly AwaitedAnswer list = new();

    /// <summary>It changes the numbers of the others, however late it arrives.</summary>
    readonly AwaitedAnswer deletion = new(patience: ZyrConnection.AnswerSeconds);

    public bool CanSendLetter => Clock.Real >= sendLockedUntil;

    /// <summary>Opens the letters, as a tap on their alarm does.</summary>
    public void OpenNotes() => Window?.ShowLetters();

    /// <summary>Letters come once for each stay in the world; new ones are told one by one.</summary>
    public void OnLetterPageShown()
    {
        World.AlarmGuides?.Remove(AlarmGuideIds.Letter);
        if (Community.LettersLoaded || list.IsPending)
            return;
        list.Asked();
        World.Send(CommunityProtocol.RequestLetters());
    }

    public void ReadLetter(Letter letter)
    {
        // Until a deletion is answered, the server counts otherwise.
        if (deletion.IsPending || Community.PlaceOf(letter) is not (>= 0 and var place))
            return;
        World.Send(CommunityProtocol.Read((byte)place));
        if (letter.Body != null)
            window?.Read(letter);
    }

    /// <returns>False when nothing went out.</returns>
    public bool SendLetter(string receiver, string body)
    {
        receiver = receiver.Trim();
        if (receiver.Length == 0)
            Warn("UIIT_MSG_LETTERERR_IDWRITE", "Enter the ID");
        else if (CommunityProtocol.IsAliasReceiver(receiver))
            Tell("UIIT_MSG_MEMO_NOTUSE_JOB", "You cannot send a message to an alias as a target.");
        else if (MaySend(body))
            return Send(CommunityProtocol.Send(receiver, body), receiver, body, toMany: false);
        return false;
    }

    /// <param name="to">How the box calls those receivers.</param>
    public bool SendLetterMany(MultiLetterList list, string to, string body)
    {
        var receivers = list.Receivers(World.Models.Guild);
        if (receivers.Count == 0)
            Warn("UIIT_MSG_LETTERERR_IDWRITE", "Enter the ID");
        else if (MaySend(body))
            return Send(MultiLetter.Send(list.Mode, receivers, body), to, body, toMany: true);
        return false;
    }

    bool MaySend(string body)
    {
        if (string.IsNullOrWhiteSpace(body))
            Warn("UIIT_MSG_LETTERERR_MESSAGEWRITE", "Write the note");
        return !string.IsNullOrWhiteSpace(body) && CanSendLetter;
    }

    bool Send(Packet letter, string receiver, string body, bool toMany)
    {
        if (!World.TrySend(letter))
            return false;
        (sent, sendLockedUntil) = ((receiver, body, toMany), Clock.Real + CommunityProtocol.LetterRest);
        return true;
    }

    void ListenToLetters()
    {
        On(CommunityProtocol.LetterListResponse, packet =>
        {
            list.Answered();
            if (!CommunityProtocol.TryReadLetters(packet, out var all, out var error))
                Log.Warning("[ZyrMobile] broken note list 0xB30B");
            else if (error != 0)
                Refuse(CommunityRefusal.LetterMessages, error);
            else
                Community.SetLetters(all);
        });
        On(CommunityProtocol.LetterReadResponse, packet =>
        {
            if (!CommunityProtocol.TryReadBody(packet, out var body, out var error))
                return;
            if (error != 0)
                Refuse(CommunityRefusal.LetterMessages, error);
            else
            {
                // One whose text was known shows already.
                var isShown = Community.Letters.ElementAtOrDefault(body.Index)?.Body != null;
                if (Community.Opened(body.Index, body.Text) is { } letter && !isShown)
                    Window?.Read(letter);
            }
        });
        On(CommunityProtocol.LetterSendResponse, packet =>
        {
            if (!CommunityProtocol.TryReadResult(packet, out var error))
                return;
            OnSent(error, []);
            window?.HideReceivers();
        });
        On(CommunityProtocol.LetterSendManyResponse, packet =>
        {
            if (!CommunityProtocol.TryReadSendManyResult(packet, out var failed, out var error))
                return;
            if (failed.Count == 0)
                sendLockedUntil = double.NegativeInfinity;
            OnSent(error, failed);
        });
        On(CommunityProtocol.LetterDeleteResponse, packet =>
        {
            deletion.Answered();
            if (!CommunityProtocol.TryReadLetterDeleted(packet, out var place, out var error))
                return;
            if (error != 0)
                Refuse(CommunityRefusal.LetterMessages, error);
            else
                Community.RemoveLetter(place);
        });
    }

    void OnSent(ushort error, List<(string Name, ushort Error)> failed)
    {
        var letter = sent;
        sent = null;
        if (error != 0)
        {
            // The text is still there, for another try; the reason stands over it.
            if (letter is { } refused)
                Window?.WriteAgain(refused.Receiver, refused.Body, refused.ToMany);
            World.Warn(CommunityRefusal.Text(CommunityRefusal.LetterMessages, error, key => World.Text(key, "")));
        }
        else if (failed.Count == 0)
            Warn("UIIT_MSG_LETTER_SENDOK", "The note has been sent successfully.");
        else
            World.Warn($"The letter did not reach: {string.Join(", ", failed.Select(static each => each.Name))}");
    }

    void ShowLetterAlarm()
    {
        if (window is { IsOpen: true, Current: ZyrCommunityWindow.Page.Letter })
            return;
        if (World.AlarmGuides?.Add(AlarmGuideIds.Letter, AlarmPictures + "1.ddj", AlarmPictures + "2.ddj", OpenNotes) != true)
            Tell(NewLetterKey, NewLetter);
    }
}
