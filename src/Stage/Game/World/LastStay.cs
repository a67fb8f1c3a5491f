namespace ZyrMobile.Stage.Game;

/// <summary>What the player had before him when his line broke. The same character finds it again.</summary>
public sealed record LastStay(string? Character, ChatLog Chat, IReadOnlyList<SystemLine> Messages, IReadOnlyList<uint> QuestsInView);

// The world takes it up, and hands it on.
public sealed partial class ZyrWorld
{
    /// <summary>Whoever begins a world gives it that of the one before.</summary>
    public LastStay? LastStay { get; set; }

    /// <summary>Before anything new is said.</summary>
    void ShowLastLines()
    {
        if (LastStay?.Character != me.Name)
            LastStay = null;
        if (LastStay == null)
            return;
        hud!.Chat?.GoOn(LastStay.Chat);
        hud.SystemLog?.GoOn(LastStay.Messages);
    }

    void ShowLastQuests()
    {
        if (LastStay != null)
            Feature<ZyrQuestFeature>()?.KeepInView(LastStay.QuestsInView);
    }

    /// <summary>A line that breaks again on the way back leaves what there was before.</summary>
    /// <param name="reason">Stands behind all that he read until then.</param>
    void KeepStay(string reason)
    {
        if (!IsReady || hud is not { Chat: { } chat, SystemLog: { } messages })
            return;
        messages.Add(reason, SystemMessageRules.ColorSystem);
        chat.Lines.ForgetLinks();
        LastStay = new(me.Name, chat.Lines, [.. messages.Lines], [.. Feature<ZyrQuestFeature>()?.InView ?? []]);
    }
}
