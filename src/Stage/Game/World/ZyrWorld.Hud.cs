namespace ZyrMobile.Stage.Game;

// Gives the panels over the world what they ask of it.
public sealed partial class ZyrWorld
{
    void BuildHud()
    {
        hud = ZyrHud.Build(canvas, new(
            Chat: OnChatSubmit, Bag: static () => { }, Settings: () => services.OpenMenu("system.option"), Whisper: WhisperTarget, Trade: TradeFromMenu,
            Friend: FriendTarget, Invite: InviteFromMenu, Trace: TraceTarget, MyStall: StallButton, Guild: () => services.OpenMenu("#96")));
        hud.UseTexts(GameText);
        hud.TargetClosed = () => SetTarget(null);
        hud.TargetRaceOf = entity => data.GetObject(entity.RefObjId)?.Country ?? -1;
        hud.SetMyRace(data.GetObject(me.RefObjId)?.Country ?? -1);
    }

    string? GameText(string key) => data.Names?.Get(key);
}
