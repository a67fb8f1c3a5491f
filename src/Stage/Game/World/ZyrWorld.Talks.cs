using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// Answers of NPCs and gates.
public sealed partial class ZyrWorld
{
    void OnNpcAnswer(Packet packet)
    {
        if (packet.Opcode == NpcProtocol.OpenResponse)
        {
            npcLock.OnOpenAnswer(packet, services.NpcWindow?.OpenNpcModes);
            packet.SeekRead(0, SeekOrigin.Begin);
        }
        var accepted = NpcProtocol.ReadResult(packet, out var error);
        if (!accepted)
        {
            ZyrErrorLog.Refusal("NPC", error);
            Notice(TradeMessages.Message(TradeMessages.Npc, error, GameText));
        }
        if (packet.Opcode == NpcProtocol.TeleportResponse)
        {
            services.NpcWindow?.TeleportAnswered();
            if (accepted)
                AutoPath.TeleportAccepted();
            else
                AutoPath.TeleportRefused();
        }
        else if (storageNpc != 0)
        {
            if (accepted && NpcProtocol.ReadOpenedAction(packet) == StorageAction)
                storageWindow?.Open(storageNpc);
            storageNpc = 0;
        }
    }

    void OnReturnPoint(Packet packet)
    {
        const byte general = 5;
        if (!NpcProtocol.ReadResult(packet, out _))
            return;
        var text = services.Text("UIIT_MSG_STATE_REBIRTH_POINT_APPOINT", "Resurrection spawn point has changed.");
        services.SystemLine(text, general);
        services.Warn(text);
    }
}
