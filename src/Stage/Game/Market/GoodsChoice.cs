using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

/// <summary>Three lists that say what goods somebody looks for: a class, a type of it, and a degree where the type has some.</summary>
sealed class GoodsChoice
{
    const int OpenRows = 12;

    readonly WindowContext context;
    readonly ConsignmentCategories categories;
    readonly List<ConsignmentCategory> classes;
    readonly PcCombo? classList, typeList, degreeList;
    List<ConsignmentCategory> types = [];

    public GoodsChoice(WindowContext context, ConsignmentCategories categories, PcCombo? classList, PcCombo? typeList, PcCombo? degreeList)
    {
        (this.context, this.categories, this.classList, this.typeList, this.degreeList) = (context, categories, classList, typeList, degreeList);
        foreach (var list in new[] { classList, typeList, degreeList })
            list?.VisibleRows = OpenRows;
        classes = categories.Classes();
        classList?.SetItems([Choose, .. classes.Select(Name)]);
        classList?.Changed += _ => ChooseClass();
        typeList?.Changed += _ => ChooseType();
    }

    /// <summary>What is searched for; null while something has still to be chosen.</summary>
    public (uint Group, byte Degree)? Wanted
    {
        get
        {
            var (type, degree) = (ChosenType, degreeList?.Selected ?? 0);
            return type != null && StallNetworkRules.CanScan(typeList!.Selected, types.Count, type.Degrees, degree) ? (type.Group, (byte)degree) : null;
        }
    }

    ConsignmentCategory? ChosenType => typeList is { Selected: > 0 } ? types.ElementAtOrDefault(typeList.Selected - 1) : null;

    string Choose => context.Say("UIIT_CTL_WARENETWORK_SCAN_SELECT", "Choose");

    /// <summary>The game's classes of goods; none when they can't be read.</summary>
    /// <param name="what">Names them in the log.</param>
    public static ConsignmentCategories LoadCategories(string what)
    {
        try
        {
            return ConsignmentCategories.Parse(RefObjectTable.TextLines(ClientFiles.ReadMedia(RefObjectTable.TextDataDir + "fmncategorytreedata.txt")));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {what}: {failure.Message}");
            return ConsignmentCategories.Empty;
        }
    }

    public void Reset()
    {
        classList?.SetSelectedWithoutNotify(0);
        ChooseClass();
    }

    void ChooseClass()
    {
        types = classList is { Selected: > 0 } ? categories.Types(classes.ElementAtOrDefault(classList.Selected - 1)) : [];
        Offer(typeList, types.Select(Name));
        ChooseType();
    }

    void ChooseType() =>
        Offer(degreeList, Enumerable.Range(1, ChosenType?.Degrees ?? 0).Select(degree => $"{degree} {context.Say("UIIT_STT_CLASS", "Degree")}"));

    void Offer(PcCombo? list, IEnumerable<string> items)
    {
        string[] offered = [.. items];
        list?.SetItems(offered.Length > 0 ? [Choose, .. offered] : [context.Say("UIIT_CTL_WARENETWORK_SCAN_END", "None")]);
        list?.SetSelectedWithoutNotify(0);
    }

    string Name(ConsignmentCategory category) => context.Say(category.NameKey, category.NameKey);
}
