using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Gives a member a post in the guild's fortress, or takes it.</summary>
sealed class GuildPositionBox(WindowContext context, ZyrGuildFeature feature) : FramedBox(context, "Position allocating", 286, 310)
{
    static readonly Vector4 refused = HudKit.Argb(0xFFFF4A4A);

    readonly PcCheckGroup group = new();
    readonly PcCheck?[] radios = new PcCheck?[GuildProtocol.GrantablePositions.Count];
    readonly PcText?[] labels = new PcText?[GuildProtocol.GrantablePositions.Count];
    uint member;

    protected override string LayoutFile => "ifguildpositiongrant.txt";
    protected override bool Asks => true;
    protected override string Title => feature.Text("UIIT_CTL_GUILD_POSITION_GRANT", "Position allocating");
    protected override bool HasClose => true;

    public void Open(uint memberId)
    {
        member = memberId;
        // While they show, one of them stays ticked.
        Close();
        foreach (var radio in radios)
            radio?.SetWithoutNotify(false);
        Open();
    }

    protected override void Built(PcWindow window)
    {
        for (var i = 0; i < radios.Length; i++)
        {
            radios[i] = window.Check($"GDR_GUILD_POSITION_GRANT_CHECK_{i + 1}");
            radios[i]?.Group = group;
            labels[i] = window.Text($"GDR_GUILD_POSITION_GRANT_STA_{i + 1}");
            labels[i]?.Alignment = Alignment.MiddleLeft;
        }
        window.Use("GDR_GUILD_POSITION_GRANT_BTN_OK", Confirm);
        window.Use("GDR_GUILD_POSITION_GRANT_BTN_CANCEL", Close);
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < radios.Length; i++)
        {
            var post = GuildProtocol.GrantablePositions[i];
            var free = GuildProtocol.PositionLimits[i] - feature.Guild.Members.Count(other => other.SiegePosition == post);
            var canHave = post is GuildProtocol.PositionSubCommander or GuildProtocol.PositionEngineer or GuildProtocol.PositionNone;
            GuildUi.Write(labels[i], post == GuildProtocol.PositionNone
                ? feature.Text("UIIT_STT_FORT_GUILD_POSITION_NOT", "No position")
                : $"{feature.PositionText(post)} ({free})", canHave ? Vector4.One : refused);
            radios[i]?.Interactable = canHave;
        }
    }

    void Confirm()
    {
        var chosen = Array.FindIndex(radios, static radio => radio is { On: true });
        if (chosen < 0)
            return;
        if (feature.Guild.Find(member) != null)
            Context.Send(GuildProtocol.SetPosition(member, GuildProtocol.GrantablePositions[chosen]));
        Close();
    }
}
