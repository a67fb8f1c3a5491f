using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What it gathers.
public sealed partial class ZyrCosWindow
{
    const string Setup = "GDR_COS_SETUP_";
    const uint Gathers = (uint)PetPickup.On, GathersAll = (uint)PetPickup.Ownerless;
    const int SwitchOffX = 71, ScopeAllX = 167, LabelGap = 6, LabelWidth = 150, LabelHeight = 16;

    // Gold, equipment and the rest, in the order of their bits.
    readonly PcCheck?[] kinds = new PcCheck?[3];
    (PcCheck Yes, PcCheck No)? gathers, gathersAll;
    Button? ok;

    bool IsEdited => ok is { Interactable: true };

    void BuildSetup(PcWindow page)
    {
        for (var i = 0; i < kinds.Length; i++)
        {
            kinds[i] = page.Check($"{Setup}TARGET_CHECKBOX_{i + 1}");
            kinds[i]?.Changed += _ => OnEdit();
        }
        if (page.Find(Setup + "ONOFF_RADIOBTN") is { } onOff)
            gathers = Pair(Option(onOff, 0, "UIIT_STT_COSNEWUI_PICKUP_SWITCH_ON", "ON"), Option(onOff, SwitchOffX, "UIIT_STT_COSNEWUI_PICKUP_SWITCH_OFF", "OFF"));
        if (page.Find(Setup + "SCOPE_RADIOBTN") is { } scope)
        {
            var mine = Option(scope, 0, "UIIT_STT_COSNEWUI_PICKUPITEM_ASSORTMENT_SELF", "Grab only my items");
            gathersAll = Pair(Option(scope, ScopeAllX, "UIIT_STT_COSNEWUI_PICKUPITEM_ASSORTMENT_ALL", "Grab all items"), mine);
        }
        ok = page.Use(Setup + "OK_BTN", Apply);
        page.Use(Setup + "CANCEL_BTN", () =>
        {
            ok?.Interactable = false;
            Changed();
        });
    }

    PcCheck Option(UiRect row, int x, string key, string english)
    {
        var check = PcLayoutBuilder.AddCheck(row, Context.Layouts, "Option " + english, x, 0, Context.Scale);
        check.FitMark();
        PcLayoutBuilder.AddText(row, Context.Say(key, english), x + ((UiRect)check.Transform).Size.X / Context.Scale + LabelGap, 0, LabelWidth, LabelHeight,
            Alignment.MiddleLeft, Vector4.One, Context.Scale);
        return check;
    }

    (PcCheck, PcCheck) Pair(PcCheck yes, PcCheck no)
    {
        yes.Group = no.Group = new();
        yes.Changed += _ => OnEdit();
        return (yes, no);
    }

    void ShowSettings(CosInfo pet)
    {
        for (var i = 0; i < kinds.Length; i++)
            kinds[i]?.SetWithoutNotify((pet.Settings & 1u << i) != 0);
        Set(gathers, Gathers);
        Set(gathersAll, GathersAll);
        ok?.Interactable = false;

        void Set((PcCheck Yes, PcCheck No)? pair, uint bit)
        {
            pair?.Yes.SetWithoutNotify((pet.Settings & bit) != 0);
            pair?.No.SetWithoutNotify((pet.Settings & bit) == 0);
        }
    }

    /// <summary>As the player set it; what the page doesn't show stays.</summary>
    uint Chosen(CosInfo pet)
    {
        var chosen = pet.Settings;
        for (var i = 0; i < kinds.Length; i++)
            Put(1u << i, kinds[i]);
        Put(Gathers, gathers?.Yes);
        Put(GathersAll, gathersAll?.Yes);
        return chosen;

        void Put(uint bit, PcCheck? check) => chosen = check == null ? chosen : check.On ? chosen | bit : chosen & ~bit;
    }

    void OnEdit() => ok?.Interactable = Shown is { } pet && Chosen(pet) != pet.Settings;

    void Apply()
    {
        ok?.Interactable = false;
        if (Shown is { Kind: CosKind.PickPet } pet && Chosen(pet) is var chosen && chosen != pet.Settings)
            Context.Send(CosProtocol.Settings(pet.UniqueId, CosProtocol.PickupSetting, chosen));
    }
}
