namespace ZyrMobile.Stage.Game;

// What is asked before an item is taken apart or goes through a special enchantment.
sealed partial class ZyrAlchemyWindow
{
    public void AskDismantle(ZyrItem item) => Ask(item, "UIIT_PAG_ALCHEMYBOX_TITLE_DISMANTLING", "UIIT_STT_ALCHEMYBOX_NOTICE_DISMANTLING",
        "UIIT_CTL_ALCHEMYBOX_BUTTON_DISMANTLING_OK", "Dismantle", feature.Tabs.ConfirmAnswer);

    public void AskAdvanced(ZyrItem item, Action<bool> answer) => Ask(item, "UIIT_PAG_ALCHEMYBOX_TITLE_REINFORCE", "UIIT_STT_SPECIAL_ENCHANT_WARNING",
        "UIIT_CTL_ALCHEMYBOX_BUTTON_STRENGTHENING", "Strengthen", answer);

    void Ask(ZyrItem item, string title, string question, string yes, string yesFallback, Action<bool> answer)
    {
        confirm.Ask(item, Context.Say(title, ""), $"{ui.ItemName(item)} + {item.DisplayPlus}", Context.Say(question, ""), Context.Say(yes, yesFallback),
            Context.Say("UIIT_CTL_ALCHEMYBOX_BUTTON_DISMANTLING_CANCEL", "Cancel"), agreed =>
            {
                answer(agreed);
                // The tabs can be chosen again, also after an answer that counts no more.
                Changed();
            });
        Changed();
    }
}
