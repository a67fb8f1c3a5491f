namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What the bot tells the player among the system messages, and how often.</summary>
sealed class BotLines(BotContext bot) : BotPart(bot)
{
    const uint NoticeColour = 0xEFD25F25, ErrorColour = 0xEFFF1100, SettingColour = 0xFFDBC99B;
    const string Prefix = "[Macro Bot] ";

    /// <summary>The same warning comes at most once in so many seconds.</summary>
    const float MessageEvery = 5;
    const int MostLines = 64;

    readonly MacroTimes<string> saidUntil = new(MostLines);

    public void Say(string text, uint argb) => World.SystemLine(Prefix + text, argb);
    public void Notice(string text) => Say(text, NoticeColour);
    public void Error(string text) => Say(text, ErrorColour);

    /// <summary>For what would be said with every step.</summary>
    public void Warn(string text)
    {
        if (MaySay(text))
            Error(text);
    }

    public bool MaySay(string text)
    {
        if (saidUntil.Ahead(text, Now))
            return false;
        saidUntil.Set(text, Now + MessageEvery);
        return true;
    }

    /// <summary>Why the server's settings don't let it run.</summary>
    public void Refusal(string key, string fallback)
    {
        if (World.Text(key, fallback) is { Length: > 0 } text && text != key)
            World.SystemLine(text, SettingColour);
    }

    public override void LogOut() => saidUntil.Clear();
}
