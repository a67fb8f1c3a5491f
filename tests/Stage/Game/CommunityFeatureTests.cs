using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Friends and letters whose answers are late, or never come.</summary>
[Collection("engine")]
public sealed class CommunityFeatureTests : IDisposable
{
    const byte Refused = 2;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<string?> warnings = [];
    readonly List<string> questions = [];
    readonly ZyrCommunityFeature feature = new();

    public void Dispose()
    {
        Clock.FollowComputer();
        feature.Detach();
        stage.Dispose();
    }

    [Fact]
    public void WhoeverInvitedHearsOfItAndWhoeverWasAskedIsAskedNoMore()
    {
        using var box = new ZyrMessageBox(stage.Canvas, new(static _ => null), static _ => null, 1);
        var world = new WorldServices
        {
            HudRoot = stage.Canvas, MessageBox = box, NotifySource = (_, text) => warnings.Add(text), AskNumberedBoxQuestion = (number, text, answer) => box.AskNumbered(number, null, text, null, null, answer),
            TrySendPacket = static _ => true,
        };
        feature.Attach(world, router);

        feature.AddFriend("Ann");
        Lapse();
        Assert.Single(warnings);

        Receive(CommunityProtocol.FriendInvite, [1, 0, 0, 0, 2, 0, 0, 0, 3, 0, .. "Ann"u8]);
        Assert.True(box.IsOpen);
        Lapse();
        Assert.False(box.IsOpen);
        Assert.Single(warnings);

        // Who was invited first lets it lapse first.
        feature.AddFriend("Bea");
        Receive(CommunityProtocol.FriendInvite, [1, 0, 0, 0, 2, 0, 0, 0, 3, 0, .. "Ann"u8]);
        Lapse();
        Assert.True(box.IsOpen);
        Assert.Equal(2, warnings.Count);
    }

    [Fact]
    public void ARefusedLetterWaitsForTheOneThatIsWritten()
    {
        OpenLetters();
        Assert.True(feature.SendLetter("Nobody", "A long letter"));
        stage.Canvas.Owner.Find("#55")!.Get<Button>()!.Click();
        Assert.DoesNotContain("A long letter", Written());

        Receive(CommunityProtocol.LetterSendResponse, [Refused, 0x15, 0x64]);
        Assert.Single(warnings);
        Assert.DoesNotContain("A long letter", Written());
        Clock.FollowFrames();
        stage.Skip((int)CommunityProtocol.LetterRest + 1);
        feature.Tick(0);
        // Nor does a double click on "Cancel" lose it.
        DoubleClick(((UiRect)stage.Canvas.Owner.Find("#200")!.Transform).ScreenArea.Center);
        Assert.Contains("A long letter", Written());

        // The one that it waits for may go with the window.
        Assert.True(feature.SendLetter("Nobody", "Another"));
        stage.Canvas.Owner.Find("#55")!.Get<Button>()!.Click();
        Receive(CommunityProtocol.LetterSendResponse, [Refused, 0x15, 0x64]);
        Assert.DoesNotContain("Another", Written());
        feature.Toggle();
        feature.OpenNotes();
        stage.Frames(2);
        Assert.Contains("Another", Written());
    }

    [Fact]
    public void ALetterThatComesSlowlyIsntDeletedInPlaceOfTheChosenOne()
    {
        Letter slow = new() { Sender = "Ann" }, chosen = new() { Sender = "Bea" };
        feature.Community.SetLetters([slow, chosen]);
        OpenLetters();
        stage.Wait(0.5f);
        var delete = Place("Delete");
        feature.ReadLetter(slow);
        stage.Tap(Place("Bea").X, Place("Bea").Y);
        Receive(CommunityProtocol.LetterReadResponse, [1, 0, 2, 0, .. "Hi"u8]);
        stage.Tap(delete.X, delete.Y);
        Assert.Empty(questions);
        stage.Wait(0.5f);
        stage.Tap(delete.X, delete.Y);
        Assert.Single(questions);
    }

    [Fact]
    public void AClickOnItsWayIsForTheLetterThatStoodThereBeforeAnotherCame()
    {
        Letter ann = new() { Sender = "Ann", Body = "From Ann" }, bea = new() { Sender = "Bea", Body = "From Bea" };
        feature.Community.SetLetters([bea]);
        OpenLetters();
        stage.Wait(0.5f);
        var (first, read) = (Place("Bea"), Place("Read"));
        feature.Community.SetLetters([bea, ann]);
        stage.Wait(0.25f);
        Assert.Contains("From Bea", Read());
        stage.Press(Key.Escape);
        stage.Wait(0.5f);
        Assert.Contains("From Ann", Read());

        IEnumerable<string> Read()
        {
            stage.Down(first.X, first.Y);
            stage.Wait(0.1f);
            stage.Up(first.X, first.Y);
            stage.Tap(read.X, read.Y);
            return Written();
        }
    }

    /// <summary>He would delete a neighbour next: the question names none.</summary>
    [Fact]
    public void ADeletedLetterMovesNoneUnderTheNextClick()
    {
        Letter ann = new() { Sender = "Ann" }, bea = new() { Sender = "Bea", Body = "From Bea" }, cid = new() { Sender = "Cid", Body = "From Cid" };
        feature.Community.SetLetters([ann, bea, cid]);
        OpenLetters();
        stage.Wait(0.5f);
        var (next, read) = (Place("Bea"), Place("Read"));
        feature.Community.RemoveLetter(0);
        stage.Wait(0.2f);
        stage.Tap(next.X, next.Y);
        stage.Tap(read.X, read.Y);
        Assert.Contains("From Bea", Written());
    }

    [Fact]
    public void TheSecondHalfOfADoubleClickOnReplySendsNothing()
    {
        Letter letter = new() { Sender = "Ann", Body = "Hi" };
        feature.Community.SetLetters([letter]);
        OpenLetters();
        feature.ReadLetter(letter);
        stage.Skip(1);
        // "Send" comes where its right end was.
        var reply = ((UiRect)stage.Canvas.Owner.Find("#118")!.Transform).ScreenArea;
        DoubleClick(new(reply.Right - 3, reply.Center.Y));
        Assert.True(stage.Canvas.Owner.Find("#100")!.IsActive);
        Assert.Empty(warnings);
    }

    IEnumerable<string> Written()
    {
        var fields = new List<PcEdit>();
        stage.Canvas.Owner.CollectBelow(fields);
        return fields.Select(static field => field.Text);
    }

    Vector2 Place(string text)
    {
        var labels = new List<PcText>();
        stage.Canvas.Owner.CollectBelow(labels);
        var middle = labels.First(label => label.Text == text).Rect.ScreenArea.Center;
        return new(middle.X, 720 - middle.Y);
    }

    void DoubleClick(Vector2 at)
    {
        stage.Tap(at.X, 720 - at.Y);
        stage.Tap(at.X, 720 - at.Y);
    }

    void OpenLetters()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        feature.Attach(new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            NotifySource = (_, text) => warnings.Add(text), AskQuestion = (text, _) => questions.Add(text), TrySendPacket = static _ => true,
        }, router);
        feature.OpenNotes();
    }

    void Lapse() => Receive(CommunityProtocol.FriendInviteResponse, [Refused, CommunityProtocol.ErrorRefused & 0xFF, CommunityProtocol.ErrorRefused >> 8, CommunityProtocol.ReasonLapsed, 3, 0, .. "Ann"u8]);

    void Receive(ushort opcode, byte[] body)
    {
        var packet = new Packet(opcode, false, false, body);
        packet.Lock();
        router.Dispatch(packet);
    }
}
