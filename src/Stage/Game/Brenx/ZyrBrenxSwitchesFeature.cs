namespace ZyrMobile.Stage.Game;

/// <summary>
/// Hands the server's switches to the rules that know no world, before any other feature asks them, and brings the usual
/// ones back afterwards.
/// </summary>
public sealed class ZyrBrenxSwitchesFeature : WorldFeature
{
    HashSet<uint>? withoutAdvanced;

    /// <summary>Whether an item takes no advanced elixir. The table is read when somebody first asks.</summary>
    public bool NoAdvanced(uint itemId) => (withoutAdvanced ??= ReadTable()).Contains(itemId);

    protected override void Attached()
    {
        Apply(World.ClientSettings);
        if (NoAcademy.EstablishmentOff)
            World.AlarmGuides?.Remove(AlarmGuideIds.EventGuideSecond);
        World.MainPopup?.ApplyBrenxSwitches(World.ClientSettings);
        withoutAdvanced = null;
        ItemTooltip.NoAdvanced = NoAdvanced;
    }

    protected override void Detached()
    {
        ItemTooltip.NoAdvanced = null;
        withoutAdvanced = null;
        Apply(null);
    }

    static void Apply(ClientSettings? settings)
    {
        BrenxSwitches.Current = settings;
        MoneyBoxRules.ApplyBrenx(settings);
        FortressTaxRange.Current = FortressTaxRange.From(settings);
        PotionCooldowns.PurificationPillMs = BrenxSwitches.PurificationPillCooldownMs(settings);
        NoAcademy.EstablishmentOff = BrenxSwitches.AcademyEstablishmentDisabled(settings);
    }

    static HashSet<uint> ReadTable() => ClientFiles.Table("refitemconfig.txt", static () =>
    {
        var items = ItemConfigRows.NoAdvanced(ClientFiles.ReadMedia(BrenxSwitches.ItemConfigFile));
        if (items.Count > 0)
            Log.Info($"[ZyrMobile] refitemconfig.txt: {items.Count} item(s) with no_advanced");
        return items;
    }, static () => []);
}
