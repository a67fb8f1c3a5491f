using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>The titles and captions of boxes, in the player's language where the game has them.</summary>
sealed class BoxTexts(Func<string, string?>? text)
{
    public const int MaxLength = 128;

    public string Of(string key, string fallback) =>
        Handlers.Ask(text, key, null, $"to give the text {key}") is { Length: > 0 } found && found != key ? UiText.PlainMessage(found, MaxLength) : fallback;

    /// <param name="given">The caller's own text, if there is one.</param>
    public string Of(string? given, string key, string fallback) =>
        string.IsNullOrEmpty(given) ? Of(key, fallback) : UiText.PlainMessage(given, MaxLength);
}
