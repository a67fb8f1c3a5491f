namespace ZyrMobile.Stage.Game;

// What the player is asked before something happens to his job.
public sealed partial class ZyrJobFeature
{
    /// <param name="stillWanted">Asked after a yes, since the player may have typed on.</param>
    public void AskForAlias(string wanted, bool isChange, Func<bool> stillWanted) => Ask(isChange
        ? PageKit.Printf(Say("UIIT_STT_ALIAS_MODIFY_WINDOW", "Change alias from [%s]to [%s].<br>[%s]gold will be spent."), World.Me?.JobAlias, wanted, GoldText.Format(AliasFee))
        : PageKit.Printf(Say("UIIT_STT_ALIAS_CREATE_WINDOW", "Create [%s]'s alias as [%s]."), World.Me?.Name, wanted), () =>
    {
        if (stillWanted())
            SendToNpc(npc => JobProtocol.Alias(npc, JobProtocol.AliasRegister, wanted));
    });

    void AskJoin(byte job) => Ask(Say("UIIT_STT_JOBGUILD_JOIN_WINDOW", "Join job league?"), () => SendToNpc(npc => JobProtocol.Join(npc, job)));

    void AskLeave() => Ask(Say("UIIT_STT_JOBGUILD_WITHD_WINDOW", "Leave job league?"), () => SendToNpc(JobProtocol.Leave));

    /// <summary>A question takes the place of the one before.</summary>
    void Ask(string text, Action yes)
    {
        question?.Close();
        question = new(World.HudRoot, World.Ui, key => World.Text(key, ""), World.HudScale);
        question.AskColored(Say("UIIT_STT_CONFIRM_BOX", "Confirmation window"), text, 0, answer =>
        {
            if (answer)
                yes();
        });
    }
}
