using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Gives the panels over the world what they ask of it.
public sealed partial class ZyrWorld
{
    // Colour and kind of the lines that greet the player.
    const uint GreetingColor = 0xFFDBC99B;
    const byte GreetingKind = 255;

    ZyrMessageBox? messageBox;
    ZyrCursor? cursor;

    void BuildHud()
    {
        hud = ZyrHud.Build(canvas, new(
            Chat: OnChatSubmit, Bag: static () => { }, Settings: () => services.OpenMenu("system.option"), Whisper: WhisperTarget, Trade: TradeFromMenu,
            Friend: FriendTarget, Invite: InviteFromMenu, Trace: TraceTarget, MyStall: StallButton, Guild: () => services.OpenMenu("#96")));
        var root = (UiRect)hud.Root.Transform;
        cursor = new(root, HudScale);
        messageBox = new(root, ZyrHud.SharedRegistry, GameText, HudScale);
        hud.UseTexts(GameText);
        hud.TargetClosed = () => SetTarget(null);
        hud.TargetRaceOf = entity => RaceOf(entity.RefObjId);
        hud.SetMyRace(RaceOf(me.RefObjId));
        if (hud.Chat is not { } chat)
            return;
        chat.MyName = () => me.Name;
        chat.SelectedPlayerName = () => services.Target is { Gone: false, Kind: SpawnKind.Player } target && target != player ? target.DisplayName : null;
        chat.InJob = () => JobSuitRules.InJob(myJobState);
        chat.IsGm = () => me.IsGm;
        chat.ConsoleLine += OnGmConsoleLine;
        chat.CommandEntered += (command, name) => OnChatCommand(command, name ?? "");
    }

    void ShowGreeting()
    {
        foreach (var line in HudRules.TextLines(GameText("UIIT_STT_STARTING_MSG")))
            services.ChatLine(GreetingKind, line, GreetingColor);
    }

    string? GameText(string key) => data.Names?.Get(key);

    // -1 for one that nobody knows.
    int RaceOf(uint refObjId) => data.GetObject(refObjId)?.Country ?? -1;
}
