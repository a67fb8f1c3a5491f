/*
 * Runs my own stall from the button to its end, and picks the model that a stall shows.
 * OpenMyStall checks whether a stall may open now, BeginStall asks for a title or tells what
 * stands in the way, and NameStall sends the title to the server or, without a line, shows the
 * stall at once. The title waits in pendingStallTitle until ShowMyStall puts it on the stall, the
 * figure and the window.
 */
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Opening a stall of my own, and what it looks like.
public sealed partial class ZyrWorld
{
    string? pendingStallTitle;

    void StallButton() => actions.PerformAction(ActionProtocol.Stall);

    /// <param name="avatarAnswer">Whether the avatar shall be the stall; null before that was asked.</param>
    void OpenMyStall(bool? avatarAnswer = null)
    {
        if (!player.Lives())
            return;
        // Already selling, so no second stall is begun; a window that was closed is only opened
        // again.
        if (selling)
        {
            if (stallWindow is { IsOpen: false } mine)
                mine.Open(mine: true, me.Name);
            return;
        }
        // When the question is put, this call ends here, and the answer calls the method again
        // with true or false, which skips the question.
        if (avatarAnswer == null && pages?.AskAvatarStall(answer => OpenMyStall(answer), KeptByF12) == true)
            return;
        var inJob = JobSuitRules.InJob(myJobState);
        if (avatarAnswer == true && !inJob)
            pages?.SendAvatarStallUse();
        // A running mode change locks the items only while no avatar answer was given; the call
        // that brings the answer passes this check.
        var step = ActionProtocol.StallCheck(boothBuff: false, inJob, Feature<ZyrAlchemyFeature>() is { WindowOpen: true },
            itemsLocked: avatarAnswer == null && pages is { ModeChanging: true }, StallShown());
        // The job suit notice comes even while KeptByF12 holds; the other steps wait for it to be
        // false.
        if (step == StallStep.JobSuit)
            Notice(GameText(ActionProtocol.StallJobSuitKey));
        else if (!KeptByF12)
            BeginStall(step);
    }

    void BeginStall(StallStep step)
    {
        switch (step)
        {
            case StallStep.AskName:
                var title = services.Text("UIIT_STT_STALL_DEFAULT_TITLE", "[%s]'s stall.");
                messageBox?.AskText(GameText("UIIT_STT_INSERT_STALL_NAME") ?? "", GameTextFormat.Fill(title, [me.Name]), null, NameStall,
                    Stall.TextLimit, numeric: false);
                break;
            case StallStep.Alchemy:
                Notice(GameText(ActionProtocol.StallAlchemyKey));
                break;
            case StallStep.Locked:
                services.ServerMessage(ServerMessages.Item, WhileModeChanges);
                break;
        }
    }

    void NameStall(string? title)
    {
        if (string.IsNullOrWhiteSpace(title))
            return;
        pendingStallTitle = title.Trim();
        if (agent != null)
            Send(StallProtocol.Open(pendingStallTitle));
        else
            ShowMyStall();
    }

    void ShowMyStall()
    {
        stall.Clear();
        (stall.Title, stall.OwnerUid) = (pendingStallTitle ?? "", me.UniqueId);
        player?.SetStall(stall.Title, StallBooth(player, 0));
        stallWindow?.Open(mine: true, me.Name);
    }

    /// <summary>The model of somebody's stall.</summary>
    /// <param name="decoration">An item that gives it another look; 0 for none.</param>
    string StallBooth(ZyrEntity? seller, uint decoration)
    {
        const int european = 1;

        // A decoration with a model wins over the seller's race. The leading backslash goes, so
        // \item\a.bsr becomes res\item\a.bsr.
        if (decoration != 0 && data.GetObject(decoration)?.ModelPath is { Length: > 0 } path)
            return @"res\" + path.TrimStart('\\');
        return seller != null && RaceOf(seller.RefObjId) == european
            ? @"res\item\europe\item\euro_streetstall01.bsr"
            : @"res\item\china\item\cj_store.bsr";
    }

    /// <summary>What I bought in a stall lies in my bag now.</summary>
    void OnStallBought(byte slot)
    {
        // Nothing is added when the slot holds no good or the bag has no free slot.
        if ((stallWindow == null ? stall.Get(slot) : stallWindow.TakeBought(slot)) is not { } good || services.Inventory is not { FirstFreeBagSlot: { } free } bag)
            return;
        // The count bought is set on a copy, so the stall's own item keeps its stack.
        var item = good.Item.Copy();
        item.Stack = good.Count;
        bag.Slots[free] = item;
        bag.NotifyChanged();
    }

    void EndStall()
    {
        if (selling)
            player?.SetStall(null, null);
        stall.Clear();
        stallWindow?.Close();
    }
}
