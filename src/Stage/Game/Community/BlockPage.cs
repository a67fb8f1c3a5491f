using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Community;

/// <summary>Whose whispers the server keeps back, and whose lines this computer hides.</summary>
sealed class BlockPage
{
    const string Tabs = @"interface\guild\gil_";
    const string WhisperKey = "UIIT_STT_CHATING_SHUT_SAVE_SERVER", ChatKey = "UIIT_STT_CHATING_SHUT_SAVE_PC";
    const int NameLabel = 400, ContactDot = 46;

    readonly PcWindow window;
    readonly ZyrCommunityFeature feature;
    readonly Action changed;
    readonly SlotList<string> list;
    readonly PcText? count, header;
    bool whispers = true;
    string? selected;

    public BlockPage(PcWindow window, ZyrCommunityFeature feature, Action changed)
    {
        (this.window, this.feature, this.changed) = (window, feature, changed);
        count = CommunityUi.Label(window.Find("#18"), Alignment.MiddleLeft);
        CommunityUi.Label(window.Find("#17"), Alignment.MiddleRight);
        CommunityUi.Bar(window.Find("#336"), @"interface\ifcommon\com_bar02", window.Scale);
        header = CommunityUi.Label(window.Find("#336"), Alignment.MiddleCenter);
        list = new(window.Root, "CNIFBlockSlot", window.Scroll("#338"), window.Scale, name =>
        {
            selected = name;
            changed();
        }, changed);
        window.Use("#395", () => Show(whispers: true));
        window.Use("#396", () => Show(whispers: false));
        if (window["#337"] is { } help)
            PageKit.Tap(help, () => feature.Explain((whispers ? WhisperKey : ChatKey) + "_HELP"));
        foreach (var (tab, key) in new[] { ("#395", WhisperKey), ("#396", ChatKey) })
            CommunityUi.HoldTip(window[tab], text => feature.Text(text, ""), key, window.Scale);
        window.Use("#40", () => feature.AskAddBlock(whispers));
        window.Use("#41", () =>
        {
            if (selected != null)
                feature.AskRemoveBlock(whispers, selected);
        });
        Show(whispers: true);
    }

    public void Draw()
    {
        var names = whispers ? feature.Community.BlockedWhispers : feature.BlockedChat.All;
        list.Draw(names, selected, static (row, name) =>
        {
            row.Label(NameLabel)?.Text = name;
            CommunityUi.SetPicture(row.Part(ContactDot), Tabs + "contact_off.ddj");
        });
        count?.Text = whispers ? $": {names.Count} / {CommunityProtocol.MaxEntries}" : $": {names.Count}";
        header?.Text = whispers ? feature.Text(WhisperKey, "Block whisper") : feature.Text(ChatKey, "Block all chat");
    }

    public void Reset()
    {
        list.ToTop();
        selected = null;
        changed();
    }

    void Show(bool whispers)
    {
        this.whispers = whispers;
        CommunityUi.SetTab(window.Find("#395"), Tabs + "whisper_sub_tab_off.ddj", whispers);
        CommunityUi.SetTab(window.Find("#396"), Tabs + "totality_sub_tab_off.ddj", !whispers);
        Reset();
    }
}
