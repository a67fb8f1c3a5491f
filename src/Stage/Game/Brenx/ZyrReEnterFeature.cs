using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks whoever lost the line during an event whether he comes back.</summary>
public sealed class ZyrReEnterFeature : WorldFeature
{
    const uint TextColor = 0xFFFFFFFF;

    protected override void Attached() => On(ReEnterProtocol.Opcode, OnMessage);

    void OnMessage(Packet packet)
    {
        if (!ReEnterProtocol.TryRead(packet, out var eventId, out var reason) || ReEnterProtocol.Box(eventId, reason) is not { } box)
            return;
        string? title = World.Text(box.TitleKey, box.Title), text = World.Text(box.TextKey, box.Text);
        if (box.YesNo)
            World.AskSimple(title, [(text, TextColor)], Answer);
        // Whoever has read why he stays out says so with the same answer.
        else if (!World.NoteBox(title, text, () => Answer(true)))
            World.Notice(text);

        void Answer(bool yes)
        {
            // Whoever closes the program has answered nothing.
            if (!EngineHost.Current.IsQuitting)
                World.Send(ReEnterProtocol.Answer(eventId, yes));
        }
    }
}
