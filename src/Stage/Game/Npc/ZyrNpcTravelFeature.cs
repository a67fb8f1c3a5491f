using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What some NPCs offer to travellers: back to a place of one's own, out of a dungeon, party members called here, the war for
/// the flag, the arena. It also asks the player whether he follows somebody's call.
/// </summary>
public sealed class ZyrNpcTravelFeature : WorldFeature
{
    readonly List<SummonRow> rows = [];
    PartySummonWindow? window;
    ZyrSimpleQuestionBox? question;

    /// <summary>The last offer was to join the war, not to leave it.</summary>
    bool joinsFlagWar;

    /// <summary>Opens the choice of an arena's rules; gets its kind and the rules' bits. Without it, NPCs only offer to cancel.</summary>
    public Action<byte, byte>? OpenArena { get; set; }

    public override void Tick(float deltaTime) => window?.Tick();

    protected override void Attached()
    {
        On(NpcTravelProtocol.SummonListResponse, OnSummonList);
        On(NpcTravelProtocol.SummonAsk, OnSummonAsk);
        On(NpcTravelProtocol.SummonRequestResponse, packet => Refuse(packet, NpcTravelProtocol.SummonRequestErrorType));
        On(NpcTravelProtocol.SummonAnswerResponse, packet => Refuse(packet, NpcTravelProtocol.SummonAnswerErrorType, onlyTwo: true));
        On(NpcTravelProtocol.DungeonExitResponse, packet => Refuse(packet, NpcTravelProtocol.DungeonExitErrorType));
        Observe(NpcTravelProtocol.FlagWarNotice, OnFlagWar);
        if (World.NpcWindow is not { } talk)
            return;
        (talk.TravelLines, talk.TrailingLines) = (OptionLines, TrailingLines);
        Listen(() => talk.Hidden += HideWindow, () => talk.Hidden -= HideWindow);
    }

    protected override void Detached()
    {
        if (World.NpcWindow is { } talk && talk.TravelLines == OptionLines)
            (talk.TravelLines, talk.TrailingLines) = (null, null);
        question?.Close();
        window?.Dispose();
        (question, window, OpenArena, joinsFlagWar) = (null, null, null, false);
    }

    IEnumerable<(string, Action?)> OptionLines(ZyrEntity npc, byte option) => option switch
    {
        NpcTalk.ReverseReturn =>
        [
            (World.Text("UIIT_MSG_ITEM_USE_REVERSE_PORTAL_RETRUN_TO_LAST_RETURN", "Move to the last recall point.")!, () => Return(npc, toDeath: false)),
            (World.Text("UIIT_MSG_ITEM_USE_REVERSE_PORTAL_RETRUN_TO_LAST_DEATH", "Move to the place where you died.")!, () => Return(npc, toDeath: true)),
        ],
        NpcTalk.PartySummon => [(World.Text("UIIT_PAG_PARTY_SUMMON", "Summon Party member")!, () => World.TrySend(NpcTravelProtocol.RequestSummonList(npc.UniqueId)))],
        NpcTalk.DungeonExit => [(World.Text("UIIT_STT_DUNGEON_EXIT", "Exit Dungeon")!, () => World.TrySend(NpcTravelProtocol.RequestDungeonExit(npc.UniqueId)))],
        _ => [],
    };

    IEnumerable<(string, Action?)> TrailingLines(ZyrEntity npc, TalkSelection selection)
    {
        if (selection.UniqueId != npc.UniqueId)
            return [];
        if (NpcTravelProtocol.ShowsArena(selection, out var kind, out var rules))
            return ArenaLine(kind, rules);
        if (NpcTravelProtocol.FlagWarOffer(selection) is not { } joins)
            return [];
        joinsFlagWar = joins;
        return [(World.Text(joins ? "UIIT_MSG_FLAGWAR_GAME_JOIN_REQ" : "UIIT_MSG_FLAGWAR_GAME_JOIN_REQ_CANCEL")!, ToggleFlagWar)];
    }

    IEnumerable<(string, Action?)> ArenaLine(byte kind, byte rules)
    {
        if (kind == NpcTravelProtocol.ArenaCancel)
            return [(World.Text("UIIT_STT_ARENA_NPC_CANCEL")!, () =>
            {
                World.TrySend(NpcTravelProtocol.ArenaCancelRequest());
                World.NpcWindow?.Close(tellServer: true);
            })];
        if (OpenArena == null)
            return [];
        var (name, speech) = kind switch
        {
            NpcTravelProtocol.ArenaRandom => ("UIIT_STT_ARENA_RANDOMMATCH", "SN_NPC_BATTLE_ARENA_MANAGER_RANDOMMATCH_BS"),
            NpcTravelProtocol.ArenaParty => ("UIIT_STT_ARENA_PARTY", "SN_NPC_BATTLE_ARENA_MANAGER_PARTY_BS"),
            NpcTravelProtocol.ArenaGuild => ("UIIT_STT_ARENA_GUILD", "SN_NPC_BATTLE_ARENA_MANAGER_GUILD_BS"),
            _ => ("UIIT_STT_ARENA_JOB", "SN_NPC_BATTLE_ARENA_MANAGER_JOB_BS"),
        };
        return [(World.Text(name)!, () => World.NpcWindow?.ShowTalk(World.Text(speech, "")!, [(World.Text("UIIT_STT_ARENA_NPC_JOIN", "Arena Registration")!, () =>
        {
            World.NpcWindow?.Close(tellServer: true);
            OpenArena?.Invoke(kind, rules);
        })]))];
    }

    void Return(ZyrEntity npc, bool toDeath)
    {
        World.TrySend(NpcTravelProtocol.ReverseReturn(npc.UniqueId, toDeath));
        World.NpcWindow?.Close(tellServer: true);
    }

    void ToggleFlagWar()
    {
        World.NpcWindow?.Close(tellServer: true);
        if (World.Me?.Level >= NpcTravelProtocol.FlagWarMinLevel)
            World.TrySend(NpcTravelProtocol.FlagWarToggle());
        else
            TellOfWar(World.Text("UIIT_MSG_FLAGWAR_GAME_JOIN_LEVEL_ERORR", ""));
    }

    void OnFlagWar(Packet packet)
    {
        if (NpcTravelProtocol.IsFlagWarJoinBox(packet))
        {
            World.NoteBox(World.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window"), World.Text("UIIT_MSG_FLAGWAR_EVENT_JOIN", "You have been subscribed to an event."), null);
            return;
        }
        packet.SeekRead(0, SeekOrigin.Begin);
        if (NpcTravelProtocol.FlagWarAnswerKey(packet, joinsFlagWar) is { } key)
            TellOfWar(World.Text(key, ""));
    }

    void TellOfWar(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return;
        World.Notify(NotifyKind.Quest, text.Replace(@"\n", " ", StringComparison.Ordinal));
        World.SystemLine(text, SystemLineKind.Travel);
    }

    void OnSummonList(Packet packet)
    {
        if (!NpcTravelProtocol.ReadSummonList(packet, rows, out var accepted, out var error))
            Log.Warning($"[ZyrMobile] 0x{NpcTravelProtocol.SummonListResponse:X4} cut short");
        else if (!accepted)
            World.ServerMessage(NpcTravelProtocol.SummonListErrorType, error);
        else if (World.Windows() is { } windows)
        {
            window ??= new(windows, id => World.Models.Party.Find(id)?.Name ?? "");
            window.Show(rows);
        }
    }

    // A second call takes the first one's place, so that nobody follows whom he didn't see named.
    void OnSummonAsk(Packet packet)
    {
        if (NpcTravelProtocol.ReadSummonAsk(packet) is not { } ask)
            return;
        question?.Close();
        question = new(World.HudRoot, World.Ui, key => World.Text(key, ""), World.HudScale);
        var text = GameTextFormat.Fill(World.Text("UIIT_STT_GNGWC_PARTY_MEMBER_CALL", "%s is summoning you. Do you wish to accept the summon?"), [ZyrUi.Plain(ask.Name)]);
        question.AskColored(World.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window"), text, SummonWindowState.SummonAskSeconds * 1000,
            yes => World.TrySend(NpcTravelProtocol.AnswerSummon(ask.AskId, World.Models.Party.MyMemberId, yes)));
    }

    void Refuse(Packet packet, int type, bool onlyTwo = false)
    {
        if (NpcTravelProtocol.ReadFailure(packet, out var error, onlyTwo))
            World.ServerMessage(type, error);
    }

    void HideWindow() => window?.Close();
}
