using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Keeps how players have set up the program that hunts for them. The server never looks into these texts.</summary>
sealed class BotAnswers(Village village, ServerSwitches switches) : ISubject
{
    /// <summary>Clients learn from them what the program may do.</summary>
    public static readonly IReadOnlyDictionary<string, string> Settings = new Dictionary<string, string>
    {
        ["CLIENT_USER_INTERFACE_MACRO_ICON"] = "1",
        ["CLIENT_USER_INTERFACE_MACRO_AUTO_POTION"] = "1",
        ["CLIENT_USER_INTERFACE_USE_IZYR_AUTO_POTION"] = "1",
        ["CLIENT_USER_INTERFACE_MACRO_AUTO_SKILLS"] = "1",
        ["CLIENT_USER_INTERFACE_MACRO_AUTO_HUNT"] = "1",
        ["CLIENT_USER_INTERFACE_MACRO_AUTO_SCROLL"] = "1",
        ["CLIENT_USER_INTERFACE_MACRO_AUTO_PARTY"] = "1",
    };

    /// <summary>What everybody gets who may let it hunt: drinks, and scrolls for the way home and back and for more haste.</summary>
    public static readonly IReadOnlyList<Goods> Kit =
        [new(Names.Objects.Potion, 50), new(Names.Objects.ManaPotion, 50), new(Names.Objects.ReturnScroll, 5), new(Names.Objects.ReverseScroll, 5), new(Names.Objects.HasteScroll, 5)];

    /// <summary>All see over his head whether the program hunts for him.</summary>
    public void AddTo(PacketServer server) =>
        server.OnPlayer(EffectMarkProtocol.HuntingOpcode, (_, who, request) => village.Tell(who, Mark(who, request.ReadUInt8() == 1 ? EffectMarkProtocol.StateMacro : EffectMarkProtocol.StateNone)));

    /// <summary>Whoever is told of his mark tells when the program hunts.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        if (switches.Bot)
            client.Send(Mark(who, EffectMarkProtocol.StateNone));
    }

    static Packet Mark(PracticeCharacter who, byte state) => Notices.Of(EffectMarkProtocol.Opcode, who, state);

    /// <param name="request">Read up to the first byte, which says that it is about this.</param>
    public static void Answer(ServerClient client, PracticeCharacter who, Packet request)
    {
        var action = request.ReadUInt8();
        if (action == MacroConfigProtocol.ActionSave && request.ReadUInt8() is var kind && kind < MacroConfigProtocol.TypeCount)
            who.BotSettings[(MacroConfigType)kind] = request.ReadAscii();
        if (action != MacroConfigProtocol.ActionLoad)
            return;
        foreach (var (type, text) in who.BotSettings)
        {
            var answer = new Packet(MacroConfigProtocol.Reply);
            answer.WriteUInt8Array([MacroConfigProtocol.Marker, MacroConfigProtocol.ActionConfig, (byte)type]);
            answer.WriteAscii(text);
            client.Send(answer);
        }
        client.Send(MacroConfigProtocol.Reply, MacroConfigProtocol.Marker, MacroConfigProtocol.ActionDone);
    }

    /// <summary>
    /// As somebody might have set it up: near the square, with blade and fist and under a guard, it picks up, drinks,
    /// and comes back when it has died.
    /// </summary>
    /// <param name="isArcher">He shoots instead, and comes home when his quiver is empty.</param>
    public static void SetUp(PracticeCharacter who, bool isArcher)
    {
        var skills = new MacroSkillSettings();
        skills.Attack.WeaponId = isArcher ? Names.Objects.Bow : 0;
        foreach (var skill in isArcher ? [Names.Skills.Arrow, Names.Skills.Punch] : new[] { Names.Skills.Slash, Names.Skills.Whirl, Names.Skills.Punch })
            skills.Attack.AddToFirstFree(skill, out _);
        skills.Buff.AddToFirstFree(Names.Skills.Guard, out _);

        var hunt = new MacroHuntSettings();
        const int thirtyMetres = 5, noEnd = 4;
        (hunt.Index[MacroHunt.RowRange], hunt.Index[MacroHunt.RowResurrect], hunt.Index[MacroHunt.RowReturn]) = (thirtyMetres, MacroHunt.ResurrectInTown, noEnd);
        const int walkBack = 2, pickUp = 4;
        hunt.Check[walkBack] = hunt.Check[pickUp] = true;

        var potions = new MacroPotionSettings { AutoDetect = true };
        potions.Rows[(int)MacroPotionKind.Hp].Percent = 70;
        potions.Rows[(int)MacroPotionKind.Mp].Percent = 85;

        (who.BotSettings[MacroConfigType.Skill], who.BotSettings[MacroConfigType.Hunt], who.BotSettings[MacroConfigType.Potion]) = (skills.ToJson(), hunt.ToJson(), potions.ToJson());
    }
}
