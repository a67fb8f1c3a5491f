using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>What the characters' screen tells the player, and the small box about a name that is taken or free.</summary>
sealed class SelectMessages(LobbyContext context, SelectControls controls, LobbyMessageLog log, PcWindow? nameBox)
{
    /// <summary>The name that the box is about.</summary>
    public Func<string>? NewName { get; set; }
    public bool NameBoxOpen { get; private set; }

    public void Clear() => log.Clear();

    public void Tell(string? text)
    {
        if (!string.IsNullOrEmpty(text))
            log.Add(text);
    }

    /// <param name="argb">0xAARRGGBB</param>
    public void Tell(string? text, uint argb) => log.Add(text, argb);

    public void TellFailure(Exception failure)
    {
        if (failure is ZyrLoginException { Refused: true, ErrorCode: LobbyUnity.NameTakenCode })
            TellName(LobbyUnity.CheckAnswerKey(guild: false, free: false));
        else
            Tell(CharacterSelectScreen.ConnectFailed(failure, context.LayoutText, context.Login()?.Agent));
    }

    public void TellRefusal(ushort code)
    {
        if (code == LobbyUnity.NameTakenCode)
            TellName(LobbyUnity.CheckAnswerKey(guild: false, free: false));
        else
            Tell(LobbyProtocol.ErrorText(code, context.LayoutText));
    }

    /// <summary>Tells whether a name is free.</summary>
    /// <param name="key">Of the text; null closes the box.</param>
    public void TellName(string? key)
    {
        var text = key == null ? null : LobbyText.Format(context.LayoutText(key), NewName?.Invoke() ?? "");
        if (nameBox == null)
        {
            Tell(text);
            return;
        }
        NameBoxOpen = text != null;
        if (NameBoxOpen)
            LobbyControls.Paragraph(nameBox, "GDR_TB_NDTEXT", text);
        controls.Set(SelectIds.DuplicateBox, NameBoxOpen ? 1 : 0);
    }
}
