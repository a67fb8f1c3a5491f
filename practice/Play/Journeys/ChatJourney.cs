using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ChatJourney : Journey
{
    const byte NpcLine = 13;
    const uint NpcColor = 0xFFDBADF8;

    // Four lines in four seconds are too many.
    const double Breath = 3.5;

    static readonly string[] greetings =
    [
        "Xin chào, hẹn gặp ở cổng phía bắc", "สวัสดีทุกคน เจอกันที่สะพาน", "مرحبا بالجميع عند الجسر", "다리에서 만나요, 여러분",
    ];

    public override string Name => "chat";
    public override string Shows => "says, whispers, answers and calls, in five scripts, and loses no word that nobody heard";
    public override string Servers => "Delay=200";

    static InputField? Typed => UiInput.Selected?.Get<InputField>() is { IsTyping: true } typed ? typed : null;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        if (EngineHost.Options.Phone)
        {
            await ByFinger(player);
            return;
        }

        // Letters that are keys of the game write only.
        var here = WorldSteps.Me;
        await player.Press(Key.Enter);
        await player.Until(static () => Typed != null, "Enter begins to type");
        await player.See("Tab Whisper");
        await player.Type("Wide awake, dear all: i c s k");
        await player.Picture("typing");
        await player.Press(Key.Enter);
        await player.Until(static () => Typed == null, "Enter ends it");
        await player.Miss("Tab Whisper");
        await player.See("Wide awake, dear all: i c s k");
        if (here != WorldSteps.Me)
            throw new InvalidOperationException("A key reached the game while the player typed");

        foreach (var greeting in greetings)
        {
            await player.Pause(Breath);
            await player.Press(Key.Enter);
            await player.Type(greeting);
            await player.Press(Key.A, KeyModifiers.Shortcut);
            await player.Press(Key.C, KeyModifiers.Shortcut);
            if (player.Host.Window.Clipboard != greeting)
                throw new InvalidOperationException($"\"{player.Host.Window.Clipboard}\" was copied");
            await player.Press(Key.Enter);
            await player.See(greeting);
        }
        await player.Picture("scripts");

        // A whisper to a wrong name comes back, to be mended.
        await Say(player, "$Sorell good morning");
        await player.See("Nobody here is called Sorell.");
        await player.Press(Key.Enter);
        await player.Until(static () => Typed?.Text == "$Sorell good morning", "the refused whisper is back");
        await player.Press(Key.A, KeyModifiers.Shortcut);
        await player.Type("$Sorrel good morning");
        await player.Press(Key.Enter);
        await player.See("Sorrel(whispers):");
        await Say(player, "/r and a good evening");
        await player.See("Sorrel(you whisper):and a good evening");

        await player.Tap("Compact chat");
        await player.Tap("Tab Whisper");
        await player.See("» Sorrel");
        await player.Fill("Input", "is it far?");
        await player.Press(Key.Enter);
        await player.See("Sorrel(you whisper):is it far?");

        // She whispers while he writes to somebody else, and gets neither that nor the next line, begun before the server has answered.
        await player.Fill("Input", "$Tansy hello");
        await player.Press(Key.Enter);
        await player.See("» Tansy");
        WorldSteps.World!.Services.Send(ChatProtocol.Say(ChatType.Private, 0, "agree", Names.People.Neighbour));
        await player.Fill("Input", "see you ");
        await player.See("Sorrel(whispers):Gladly, whatever it is.");
        await player.Type("at noon");
        await player.Press(Key.Enter);
        await player.Press(Key.Enter);
        await player.Type("by the bridge");
        await player.Press(Key.Enter);
        await player.See("Tansy(you whisper):by the bridge");
        await player.See("Tansy(you whisper):see you at noon");
        await player.Picture("whispers");
        await player.Tap("Tab Global");
        await player.See("Calls left: 5");
        await player.Fill("Input", "Fresh bread at http://vale.example/inn today");
        await player.Tap("Send");
        await player.See("Calls left: 4");
        await player.Picture("global");

        // An open list keeps no tab from a click. Nobody hears a party that isn't there, so the line waits.
        await player.Tap("Commands");
        await player.Tap("Tab Party");
        await player.Fill("Input", "who is there?");
        await player.Tap("Send");
        await player.See("You are in no party");
        await player.Press(Key.Escape);
        await player.Miss("Tab Party");
        WorldSteps.World!.Services.Send(ChatProtocol.Say(ChatType.Private, 0, "invite me", Names.People.Neighbour));
        await player.See("Accept party invitation?");
        await player.Pause(0.5);
        await player.Tap("Accept");
        await player.Pause(1);
        await player.Press(Key.Enter);
        await player.Until(static () => Typed?.Text == "who is there?", "the party's line is still there");
        await player.Press(Key.Enter);
        await player.See("Sorrel(Party):Right behind you.");
        await player.Tap("Compact chat");
        await player.Picture("party");
        await player.Fill("Input", "still here");

        // Many lines come while one reads.
        await player.Tap("Tab All");
        Tell("Line", 60);
        await player.Pause(0.5);
        (await player.See("Messages")).Owner.Get<ScrollView>()!.VerticalPosition = 0.5f;
        await player.Frames(2);
        var read = await player.See("Line 20");
        var (text, place) = (read.Owner.Get<Label>()!.Text, read.ScreenArea.Center.Y);
        for (var i = 0; i < 20; i++)
        {
            Tell($"News of {i}", 2);
            await player.Frames(1);
        }
        await player.Frames(2);
        if (Math.Abs(read.ScreenArea.Center.Y - place) > 2 || read.Owner.Get<Label>()!.Text != text)
            throw new InvalidOperationException("What one reads jumped");
        await player.Picture("reading");
        Tell("More", 200);
        await player.Frames(3);
        await player.Press(Key.Escape);
        await player.Miss("Tab All");
        await player.Press(Key.Enter);
        await player.Until(static () => Typed?.Text == "still here", "the closed panel kept what was typed");

        static void Tell(string what, int count)
        {
            for (var i = 1; i <= count; i++)
                WorldSteps.World!.Services.ChatLine(NpcLine, $"{what} {i}", NpcColor);
        }
    }

    /// <summary>Without keys the panel over the lines is the way to everything.</summary>
    static async Task ByFinger(Player player)
    {
        await player.Tap("Welcome to the vale");
        foreach (var greeting in greetings)
        {
            await player.Fill("Input", greeting);
            await player.Tap("Send");
            await player.See(greeting);
            await player.Pause(Breath);
        }
        await player.Picture("scripts");
        await player.Fill("Input", "$Sorrel good morning");
        await player.Tap("Send");
        await player.Tap("Tab Whisper");
        await player.See("» Sorrel");
        await player.Picture("whispers");
        await player.Tap("Outside");
        await player.Miss("Tab Whisper");
    }

    static async Task Say(Player player, string line)
    {
        await player.Pause(0.3);
        await player.Press(Key.Enter);
        await player.Type(line);
        await player.Press(Key.Enter);
    }
}
