using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the guild that holds a fortress says of itself. Its commander can write it anew.</summary>
sealed class GuildIntroWindow(WindowContext context, ZyrFortressFeature feature) : GameWindow(context)
{
    const int MaxLength = 120;
    const string File = "guild_intro.2dt";
    const int TipList = 1214, TextEdit = 1215, LimitLabel = 1216, ConfirmButton = 1228;

    PcEdit? edit;
    Button? confirm;
    ChatFilter? filter;
    uint npc, fortress;

    ChatFilter Filter => filter ??= ForbiddenWords.Read(ClientFiles.Files, ChatFilter.Parse, static () => ChatFilter.Empty);

    /// <param name="manager">Who is asked to change it.</param>
    public void Show(uint manager, uint heldFortress, string text)
    {
        (npc, fortress) = (manager, heldFortress);
        Open();
        var mine = feature.MyPost == FortressNpc.PostCommander;
        edit?.Interactable = mine;
        edit?.Text = text;
        CommunityUi.Enable(confirm, mine);
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, File, "UIIT_PAG_GUILD_INTRODUCE", "Guild introduction");

    protected override void Built(PcWindow window)
    {
        window.Root.Owner.Name = "Guild introduction";
        edit = window.GetById<PcEdit>(TextEdit);
        edit?.Limit = MaxLength;
        edit?.Lines = true;
        Context.KeepSendable(edit);
        edit?.Changed += _ => Changed();
        var tip = window.GetById<PcTextList>(TipList);
        tip?.SetText(Context.Text("UIIT_STT_GUILD_INTRODUCE_TIP"), tip.DefaultColor);
        confirm = window.ButtonById(ConfirmButton);
        if (confirm == null)
            return;
        CommunityUi.ButtonLabel(confirm, Context.Scale).Text = Context.Say("UIIS_CTL_CONFIRM", "Confirm");
        confirm.Clicked += Confirm;
    }

    protected override void Redraw(PcWindow window) => PageKit.Set(CommunityUi.Label(window.ById.GetValueOrDefault(LimitLabel), Alignment.MiddleLeft),
        FortressText.Format(Context.Say("UIIT_STT_GUILD_INTRODUCE_LIMIT", "Max. number of characters (%d/%d)"), edit?.Text.Length ?? 0, MaxLength));

    void Confirm()
    {
        var text = edit?.Text ?? "";
        if (text.Trim(' ').Length == 0)
            text = "";
        if (Filter.IsRestricted(text))
            feature.Say(ChatFilter.FilterKey, ChatFilter.FilterText);
        else
            feature.Send(new() { Kind = FortressNpc.KindIntroduceChange, Npc = npc, Fortress = fortress, Text = text });
        Close();
    }
}
