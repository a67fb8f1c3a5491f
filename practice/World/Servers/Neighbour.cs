using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The neighbour plays the other player. She answers whoever speaks near her, goes along with her party, and does what she is told by whoever
/// whispers to her or calls her by name: to wait, to refuse, to agree, to bring war, to fight a duel, to help the dead up, to vanish and to come back, to invite him, to let him lead or to call him to her.
/// The servers' switches tell her the same. Whoever comes near her hears once that she likes to fight.
/// </summary>
sealed class Neighbour
{
    /// <summary>Also without her name.</summary>
    const string ForDuel = "duel|duels|dueling|duelling|spar|pvp|challenge|fight me|fight you|fight with you";

    /// <summary>What it means to say yes when she wants to come along again.</summary>
    public const string ToTakeAlong = "take you along";

    /// <summary>Units from her.</summary>
    const float Near = 150;

    /// <summary>Seconds for which a yes is an answer to her question.</summary>
    const double Remembers = 60;

    /// <summary>Up to this level there is enough else to learn.</summary>
    const int Beginner = 5;

    static readonly string[] letters =
    [
        "Good to hear from you!\nThe bridge is mended, come and see it.",
        "Two letters from you, and I have only one drawer!\nOswin has lent me a nail. Now they hang over my bed.",
        "You write better than the herald, and he is paid for it.\nThe herons are back on the lake. Come before they leave again.",
        "I read your letter to Maren. She laughed in the right places.\nThere is stew tonight, and a chair that nobody sits on.",
        "It rained through my roof, but not on your letter.\nWhen you go to the far hill again, take me along.",
    ];

    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(0.8), LooksRound = TimeSpan.FromSeconds(15);

    readonly Village village;
    readonly ServerSwitches switches;
    readonly PracticeCharacter she;
    readonly HashSet<PracticeCharacter> greeted = [];

    /// <summary>What his yes means to whom she has asked something, and until when.</summary>
    readonly Dictionary<PracticeCharacter, (string Yes, double Until)> asked = [];

    public Neighbour(Village village, ServerSwitches switches)
    {
        (this.village, this.switches) = (village, switches);
        she = new(village.NewId(), Names.People.Neighbour, Names.Objects.Figure(Names.Objects.WomanEast, 1))
        {
            Level = 34,
            Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman: true), Names.Objects.Sword),
            Walk = new(900, 1050),
        };
        she.Belongings.Add(new(Names.Objects.Potion, 20));
        Others = new(village, this);
    }

    public PracticeCharacter Person => she;
    public Bystanders Others { get; }

    public PartyAnswers? Parties { get; set; }
    public Company? Company { get; set; }
    public SummonAnswers? Summons { get; set; }
    public DuelAnswers? Duels { get; set; }

    /// <summary>Whether it rains or snows somewhere.</summary>
    public Func<Position, bool>? IsWet { get; set; }

    /// <summary>Whatever she is asked for.</summary>
    public bool Refuses => switches.NeighbourRefuses;

    public Kindness? Kindness { get; set; }

    /// <summary>Has another guild declare war on that of whoever says so; false when it can't.</summary>
    public Func<ServerClient, bool>? Declares { get; set; }

    public bool Is(string name) => name.Equals(she.Name, StringComparison.OrdinalIgnoreCase);

    /// <summary>She comes and goes as the switches say.</summary>
    public void Live()
    {
        if (switches.NeighbourAway == village.Holds(she))
            if (switches.NeighbourAway)
                village.Remove(she);
            else
                village.Add(she);
        if (!village.Holds(she))
            return;
        Company?.Live(Parties?.Of(she));
        foreach (var client in village.Players())
            if (client.Character is { Level: > Beginner } who && IsNear(who) && greeted.Add(who))
                village.After(LooksRound, client, () => OfferDuel(who));
    }

    void OfferDuel(PracticeCharacter who)
    {
        if (village.Holds(she) && IsNear(who) && she.Cape == 0 && Duels?.Objection(who) == null)
        {
            village.Tell(she, Notices.Says(she, "Anybody for a duel? Say \"duel\", and I'll fight you."));
            HasAsked(who, "duel");
        }
        else
            greeted.Remove(who); // another time
    }

    /// <param name="yes">As what she understands his yes.</param>
    public void HasAsked(PracticeCharacter who, string yes) => asked[who] = (yes, ServerTime.Seconds + Remembers);

    /// <summary>Also what he says to nobody in particular.</summary>
    public bool Hears(ServerClient client, string text) => village.Holds(she) && (IsNear(client.Character!) || AnswersCall(client, text));

    /// <summary>Whoever hears her call for a duel can answer it from where he is.</summary>
    bool AnswersCall(ServerClient client, string text) => client.Sees?.Contains(she.Id) == true && NeighbourTalk.Says(text, ForDuel);

    bool IsNear(PracticeCharacter who) => Walk.Distance(who.Walk.Place, she.Walk.Place) < Near;

    public void WriteTo(ServerClient client) => CommunityAnswers.WriteBack(village, she.Name, client.Character!, letters);

    /// <summary>She is in his party.</summary>
    public bool IsWith(PracticeCharacter who) => AreTogether(who, she);
    public bool AreTogether(PracticeCharacter who, PracticeCharacter other) => Parties?.Of(who)?.Members.Contains(other) == true;

    public void Hear(ServerClient client, string text, bool whispered)
    {
        var agrees = asked.Remove(client.Character!, out var question) && ServerTime.Seconds < question.Until && client.Sees?.Contains(she.Id) == true && VillageLore.Agrees(text);
        if (agrees)
            text = question.Yes;
        var isNear = IsNear(client.Character!);
        var isMeant = whispered || agrees || NeighbourTalk.Says(text, she.Name) || AnswersCall(client, text);
        if (!whispered && !agrees && Others.Answer(client, client.Character!, text) || !isMeant && !isNear)
            return;
        if (!she.Walk.Moves && she.Walk.LookAt(client.Character!.Walk.Place))
            village.Tell(she, Notices.Of(MovementProtocol.AngleUpdate, she, (byte)she.Walk.Angle, (byte)(she.Walk.Angle >> 8)));
        string? answer = null;
        if (Says("refuse"))
            (switches.NeighbourRefuses, answer) = (true, "Then I'll say no to everything.");
        else if (Says("agree"))
            (switches.NeighbourRefuses, answer) = (false, "Gladly, whatever it is.");
        else if (Kindness?.Answer(client, she, text, IsWith(client.Character!)) is { } kind)
            answer = kind;
        else if (Says("story"))
        {
            answer = "That was long ago.";
            var scene = new Packet(QuestSceneProtocol.Play);
            scene.WriteAscii(Names.Scenes.Homecoming);
            client.Send(scene);
        }
        else if (Says("trick me"))
            (switches.NeighbourTricks, answer) = (true, "Keep your eyes on what I offer, then.");
        else if (Says("war") && Declares?.Invoke(client) == true)
            answer = "If you say so. They'll hear of it.";
        else if (isMeant && NeighbourTalk.Says(text, ForDuel) && Duels != null)
        {
            answer = Duels.Objection(client.Character!);
            if (answer == null)
            {
                answer = IsWith(client.Character!) ? "Gladly. I leave your party for it: come and get me!" : isNear ? "Gladly. Come and get me!" : "Gladly. I'm on the square!";
                Duels.Challenge(client.Character!);
            }
        }
        else if (Says("invite me"))
        {
            answer = "Come along, then.";
            Parties?.InviteFrom(she, client);
        }
        else if (Says(ToTakeAlong) && Parties?.Of(client.Character!) == null)
        {
            answer = "Gladly! Accept my invitation, and lead on.";
            Parties?.InviteFrom(she, client, heLeads: true);
        }
        else if (Says("let me lead"))
        {
            answer = "After you.";
            Parties?.Lead(client.Character!);
        }
        else if (Says("wait") && Company != null)
            (Company.Waits, answer) = (true, "I'll wait here. Tell me to come along when you need me.");
        else if (Says($"come along|{ToTakeAlong}") && Company != null && (Company.Waits || IsWith(client.Character!)))
            (Company.Waits, answer) = (false, "Right behind you.");
        else if (Says("call me") && IsWith(client.Character!))
        {
            answer = "Here I am, come!";
            Summons?.Ask(client, she);
        }
        else if (Says("come back"))
            (switches.NeighbourAway, answer) = (false, "Here I am again.");
        else if (Says("write"))
        {
            WriteTo(client);
            answer = "You should have my letter by now.";
        }
        else if (Says("friend") && !NeighbourTalk.Says(text, NeighbourTalk.AboutPrices))
        {
            client.Send(CommunityAnswers.Asks(she, client.Character!));
            return;
        }
        else if (Says("vanish"))
        {
            switches.NeighbourAway = true;
            return;
        }
        answer ??= NeighbourTalk.Answer(she, client.Character!, text, IsWet?.Invoke(she.Walk.Place) == true, IsWith(client.Character!));
        village.After(Thinks, client, () =>
        {
            if (!village.Holds(she) || whispered && client.Character!.Known.Blocked.Contains(she.Name))
                return;
            if (whispered)
                client.Send(Notices.Whispers(she, answer));
            else
                village.Tell(she, Notices.Says(she, answer));
        });

        // To questions and what is said to everybody around she only answers.
        bool Says(string word) => isMeant && !NeighbourTalk.Asks(text) && NeighbourTalk.Says(text, word);
    }
}
