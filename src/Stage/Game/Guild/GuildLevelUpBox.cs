using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks whether the guild shall rise to its next level, and says what that costs.</summary>
sealed class GuildLevelUpBox(WindowContext context, ZyrGuildFeature feature) : FramedBox(context, "Guild promotion", 360, 220)
{
    uint npc;

    /// <summary>From which the guild rises for the price that shows.</summary>
    int level;

    protected override string LayoutFile => "ifguildlevelup.txt";
    protected override bool Asks => true;

    public void Open(uint npcUid)
    {
        (npc, level) = (npcUid, feature.Guild.Level);
        Open();
    }

    protected override void Built(PcWindow window)
    {
        CommunityUi.SetPicture(window["GDR_GUILD_LEVEL_UP_GUILD_MARK"], @"interface\guild\gil_mark01.ddj");
        window.Use("GDR_GUILD_LEVEL_UP_BTN_OK", Confirm);
        window.Use("GDR_GUILD_LEVEL_UP_BTN_CANCEL", Close);
    }

    protected override void Redraw(PcWindow window)
    {
        var guild = feature.Guild;
        var next = Math.Min(guild.Level + 1, GuildProtocol.MaxLevel);
        window.SetText("GDR_GUILD_LEVEL_UP_GUILD_NAME", guild.Name);
        window.SetText("GDR_GUILD_LEVEL_UP_GUILD_LEVEL", feature.Fill(UnionProtocol.RowLevelKey, "Lv %d", guild.Level));
        window.SetText("GDR_GUILD_LEVEL_UP_CONDITION", feature.Fill("UIIT_MSG_GUILD_LEVEL_UP_CONDITION", "Guild [%d]LV requirements", next));
        window.SetText("GDR_GUILD_LEVEL_UP_NEED_GP", $"{feature.Text("UIIT_STT_NEED_GP", "Required guild point (GP)")} :  {GuildProtocol.GpForNextLevel(guild.Level)} GP");
        window.SetText("GDR_GUILD_LEVEL_UP_NEED_GOLD",
            $"{feature.Text("UIIT_STT_CIRCULATION_NEEDMONEY", "Required Amount")} :  {GuildProtocol.GoldForNextLevel(guild.Level)} {feature.Text("UIIT_STT_GOLD", "Gold")}");
        window.SetText("GDR_GUILD_LEVEL_UP_STATIC", feature.Fill("UIIT_MSG_QUESTION_GUILD_LEVEL_UP", "Will you promote [%s]guild to [%d]LV?", guild.Name, next));
    }

    void Confirm()
    {
        // It may have risen meanwhile, and the next level costs more.
        if (npc != 0 && level == feature.Guild.Level)
            feature.Pay(GuildProtocol.LevelUp(npc));
        Close();
    }
}
