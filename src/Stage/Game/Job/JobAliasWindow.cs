using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Takes a name under which the player works. It has to be free before he can confirm it.</summary>
/// <param name="isChange">He has one already, and another costs gold.</param>
sealed class JobAliasWindow(WindowContext context, ZyrJobFeature feature, bool isChange)
    : FramedBox(context, "Job alias", 297, isChange ? ChangeHeight : CreateHeight)
{
    const int CreateHeight = 165, ChangeHeight = 180, Taller = ChangeHeight - CreateHeight;

    // Desktop pixels.
    const int ButtonWidth = 76, ButtonHeight = 24, ButtonTop = 113, LowerButtonTop = 135;

    PcEdit? edit;
    Button? check, confirm;

    /// <summary>What the server called free, while it stands there.</summary>
    string? free;

    public bool IsChange => isChange;
    protected override bool Asks => true;
    protected override string LayoutFile => "ifjobalias.txt";
    protected override IReadOnlyList<string> Sections { get; } = isChange ? ["Create", "AliasModify"] : ["Create"];
    protected override string Title => isChange ? Context.Say("UIIT_PAG_ALIAS_MODIFY", "Change alias") : Context.Say("UIIT_PAG_ALIAS_CREATE", "Create alias");

    /// <summary>The server has no such alias yet.</summary>
    public void Checked(string? alias)
    {
        // Who typed on meanwhile would pay for another name than the one he reads.
        if (!IsOpen || edit?.Text != alias)
            return;
        free = alias;
        Changed();
    }

    protected override void Built(PcWindow window)
    {
        // Some layouts have the ground in front, and lack the field or buttons.
        var ground = window["GDR_JOB_ALIAS_BG"];
        ground?.Owner.Index = 0;
        var content = ground?.ParentRect ?? window.Root;
        edit = window.Find<PcEdit>("GDR_JOB_ALIAS_EDIT_NAME") ?? PcLayoutBuilder.AddEdit(content, "GDR_JOB_ALIAS_EDIT_NAME", 73, 59, 102, 15, Context.Scale, JobProtocol.AliasMaxBytes);
        check = Button("GDR_JOB_ALIAS_BTN_CHECK", "UIIT_STT_DUPLICATE", "Check");
        confirm = Button("GDR_JOB_ALIAS_BTN_OK", "UIIS_CTL_CONFIRM", "Confirm");
        var cancel = Button("GDR_JOB_ALIAS_BTN_CANCEL", "UIIS_CTL_CANCEL", "Cancel");
        edit.Limit = JobProtocol.AliasMaxBytes;
        edit.Changed += typed =>
        {
            if (free != null && typed != free)
                free = null;
            Changed();
        };
        check.Clicked += Check;
        confirm.Clicked += Confirm;
        cancel.Clicked += Close;
        // The layout serves both boxes; when there is a fee, it stands above the buttons.
        var top = isChange ? LowerButtonTop : ButtonTop;
        PcLayoutBuilder.Move(ground, 16, 40, 265, isChange ? 109 + Taller : 109, Context.Scale);
        Place(check, 189, 53);
        Place(confirm, 74, top);
        Place(cancel, 159, top);

        Button Button(string name, string key, string label) =>
            window.Find<Button>(name) ?? PcLayoutBuilder.TextButton(content, Context.Say(key, label), 0, 0, ButtonWidth, ButtonHeight, Context.Scale, null);
        void Place(Button button, int x, int y) => PcLayoutBuilder.Move((UiRect)button.Transform, x, y, ButtonWidth, ButtonHeight, Context.Scale);
    }

    protected override void Opened()
    {
        base.Opened();
        free = null;
        edit?.Text = "";
    }

    protected override void Redraw(PcWindow window)
    {
        check?.Interactable = free == null;
        confirm?.Interactable = free != null;
        if (isChange)
            PageKit.Set(window.Text("GDR_JOB_ALIAS_COST"), GoldText.Format(feature.AliasFee));
    }

    void Check() => feature.CheckAlias(edit?.Text, free);

    void Confirm()
    {
        if (free is not { Length: > 0 } alias)
            return;
        feature.AskForAlias(alias, isChange, () =>
        {
            if (!IsOpen || free != alias)
                return false;
            Close();
            return true;
        });
    }
}
