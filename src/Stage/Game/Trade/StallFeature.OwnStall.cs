namespace ZyrMobile.Stage.Game;

// Opening a stall of my own.
public sealed partial class StallFeature
{
    /// <summary>The item that the player's stall looks like; 0 for an ordinary one.</summary>
    uint decoration;

    /// <param name="avatarAnswer">Whether the avatar shall be the stall; null before that was asked.</param>
    void OpenMine(bool? avatarAnswer = null)
    {
        if (!my.Figure.Lives())
            return;
        if (IsMine)
        {
            if (!Window.IsOpen)
                Window.Open(mine: true, my.Character.Name);
            return;
        }
        if (avatarAnswer == null && World.AskAvatarStall?.Invoke(answer => OpenMine(answer)) == true)
            return;
        decoration = avatarAnswer == true && !my.InJob ? World.UseAvatarStall?.Invoke() ?? 0 : 0;
        var step = ActionProtocol.StallCheck(boothBuff: false, my.InJob, World.AlchemyOpen?.Invoke() == true,
            itemsLocked: avatarAnswer == null && World.ModeChanging?.Invoke() == true, Window.IsOpen);
        if (step == StallStep.JobSuit)
            World.Notice(Text(ActionProtocol.StallJobSuitKey));
        else if (!World.InterfaceHidden)
            Begin(step);
    }

    void Begin(StallStep step)
    {
        switch (step)
        {
            case StallStep.AskName:
                var title = World.Text(Stall.FirstNameKey, Stall.FirstName)!;
                questions.AskText(Text("UIIT_STT_INSERT_STALL_NAME") ?? "", GameTextFormat.Fill(title, [my.Character.Name]), null, Name,
                    Stall.TextLimit, numeric: false);
                break;
            case StallStep.Alchemy:
                World.Notice(Text(ActionProtocol.StallAlchemyKey));
                break;
            case StallStep.Locked:
                World.ServerMessage(ServerMessages.Item, ExchangeProtocol.ErrorTradeBlocked);
                break;
        }
    }

    void Name(string? title)
    {
        if (string.IsNullOrWhiteSpace(title))
            return;
        askedTitle = title.Trim();
        if (line.Offline)
            ShowMine();
        else
            line.Send(StallProtocol.Open(askedTitle));
    }

    void ShowMine()
    {
        end.Answered();
        stall.Clear();
        (stall.Title, stall.OwnerUid) = (askedTitle ?? "", my.UniqueId);
        my.Figure?.SetStall(stall.Title, BoothOf(my.Figure, decoration));
        Window.Open(mine: true, my.Character.Name);
    }

    string? Text(string key) => data.Names?.Get(key);
}
