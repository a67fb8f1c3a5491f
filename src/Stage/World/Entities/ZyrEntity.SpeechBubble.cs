namespace ZyrMobile.Stage.World;

// What it says, in a bubble above its head.
public sealed partial class ZyrEntity
{
    /// <summary>How long a bubble stays.</summary>
    public const double SpeechSeconds = 10;
    public const int MaxSpeechLength = ChatProtocol.MaxTextChars;

    (string? Text, uint Color, double Until) speech;

    /// <summary>Shows a speech bubble. Whoever has a stall shows its title instead.</summary>
    public void Say(string? text, uint argb)
    {
        if (Plate == null || string.IsNullOrEmpty(text) || StallTitle != null)
            return;
        speech = (text.Length > MaxSpeechLength ? text[..MaxSpeechLength] : text, argb, Clock.Time + SpeechSeconds);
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
