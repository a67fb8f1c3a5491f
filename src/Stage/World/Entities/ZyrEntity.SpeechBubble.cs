namespace ZyrMobile.Stage.World;

// What it says, in a bubble above its head.
public sealed partial class ZyrEntity
{
    (string? Text, uint Color, double Until) speech;

    /// <summary>Shows a speech bubble. Whoever has a stall shows its title instead.</summary>
    public void Say(string? text, uint argb)
    {
        if (Plate == null || string.IsNullOrEmpty(text) || StallTitle != null)
            return;
        if (text.Length > SpeechOverHeads.MaxSpeechLength)
            text = text[..SpeechOverHeads.MaxSpeechLength];
        speech = (text, argb, Clock.Time + SpeechOverHeads.SpeechSeconds);
        Compose();
    }

    void EndSpeech()
    {
        if (speech.Text == null || Clock.Time < speech.Until)
            return;
        speech = default;
        Compose();
    }
}
