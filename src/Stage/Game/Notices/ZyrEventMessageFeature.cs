/*
 * Acts on event messages that the server sends as private chat. The chat observer checks the type
 * byte and hands private packets to OnWhisper, which reads them again from the start, drops
 * ordinary whispers and splits the rest into a name and a value. The name decides what happens: an
 * absence warning, a sound, a timer, or else a line of text. Between messages only isWarned is
 * kept, which holds back a second warning while one is open.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.Game;

/// <summary>Does and shows what the server's arena and flag events tell the player.</summary>
public sealed class ZyrEventMessageFeature : WorldFeature
{
    bool isWarned;

    protected override void Attached() => Observe(ChatProtocol.Receive, packet =>
    {
        if (packet.RemainingRead() > 0 && packet.ReadUInt8() == (byte)ChatType.Private)
            OnWhisper(packet);
    });

    protected override void Detached() => isWarned = false;

    void OnWhisper(Packet packet)
    {
        // The observer has consumed the type byte, and ChatProtocol.Read needs the packet from its
        // beginning.
        packet.SeekRead(0, SeekOrigin.Begin);
        var message = ChatProtocol.Read(packet);
        if (!EventMessage.IsEventMessage(message))
            return;
        Log.Info($"[ZyrMobile] event message: {message.Text}");
        var (name, value) = EventMessage.Split(message.Text);
        switch (name)
        {
            case EventMessage.AfkWarning:
                WarnOfAbsence();
                break;
            case EventMessage.PlaySound:
                if (EventMessage.IsSoundName(value))
                    ZyrAudio.PlayUi(value);
                break;
            case EventMessage.EventTimer:
                ZyrTimerWindowsFeature.ApplyEventTimer(EventMessage.TimerSeconds(value));
                break;
            default:
                var text = EventMessage.Text(name, value, key => World.Text(key, ""), out var green);
                World.SystemLine(text, SystemMessageRules.ColorSystem);
                if (green)
                    World.Notify(NotifyKind.Quest, text);
                break;
        }
    }

    // Whoever closes the warning is there, and the server is told so.
    void WarnOfAbsence()
    {
        if (isWarned)
            return;
        // While NoteBox runs, isShown is still false, so a callback that comes from inside that
        // call is known for a box nobody saw, and no confirmation goes out.
        var (here, isShown, isOver) = (World, false, false);
        isShown = World.NoteBox(World.Text(EventMessage.AfkTitleKey, EventMessage.AfkTitle), World.Text(EventMessage.AfkTextKey, EventMessage.AfkText), () =>
        {
            isOver = true;
            // One that finds no room ends at once, unseen: it says nothing about the player.
            if (!isShown || World != here)
                return;
            isWarned = false;
            World.Send(EventMessage.AfkConfirmPacket());
        });
        // A box that ended within the call has set isOver. Taking isShown alone could leave the
        // flag set with no box to clear it, and later warnings would be dropped.
        isWarned = isShown && !isOver;
    }
}
