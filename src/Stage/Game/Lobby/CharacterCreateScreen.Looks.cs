/*
 * Turns the choices on the creation screen into a model, its shape and an explaining text.
 * BuildChoices must come first: it loads the catalog and makes the sliders, whose changes run
 * through Dress for body and gear, or through two blends for height and volume. The chosen ids are
 * worked out from gender and sliders at each read, so no copy has to be kept in step. StepShape
 * moves the blends and ApplyShape puts them on the model, also after Dress has replaced it.
 */
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Lobby;

// What the new character looks like.
public sealed partial class CharacterCreateScreen
{
    const int MiddleStep = BodyShape.NeutralVolume;
    const float ShapeSeconds = 1;

    /// <summary>
    /// The height blend holds a scale factor, the volume blend a step of the slider; each starts at
    /// its neutral value.
    /// </summary>
    readonly LinearBlend heightBlend = new(1, ShapeSeconds), volumeBlend = new(MiddleStep, ShapeSeconds);

    LobbyModelView view = null!;
    LobbyCreateCatalog catalog = null!;
    LobbyDefaultCloth defaultCloth = null!;
    LobbySlider? figure, height, volume, protector, weapon;
    int gender = LobbyCreateCatalog.Male, explained = LobbyCreateExplain.None;
    bool zoomed;

    /// <summary>Says what the model that shows, or is on its way, is made of.</summary>
    string? modelKey;

    // The choices as reference ids, 0 for none.
    uint Body => LobbyCreateCatalog.Pick(catalog.Models[gender], figure?.Value ?? 1);
    uint Chest => LobbyCreateCatalog.Pick(catalog.Chests[gender], ArmourSet);
    uint Legs => LobbyCreateCatalog.Pick(catalog.Legs[gender], ArmourSet);
    uint Boots => LobbyCreateCatalog.Pick(catalog.Boots[gender], ArmourSet);
    uint Weapon => LobbyCreateCatalog.Pick(catalog.Weapons[gender], weapon?.Value ?? 0);

    RefObject? WeaponRow => Weapon != 0 ? context.Data?.Items?.Get(Weapon) : null;

    /// <summary>Fourth type level of the weapon, 0 without one.</summary>
    int WeaponKind => WeaponRow?.Type.T4 ?? 0;
    /// <summary>
    /// For China the slider names the set itself. For Europe it only chooses among what the weapon
    /// allows, and the catalog turns both into a set.
    /// </summary>
    int ArmourSet => China ? protector?.Value ?? 0 : LobbyCreateCatalog.EuropeArmourSet(WeaponKind, protector?.Value ?? 0);
    byte Shape => LobbyProtocol.MakeScale(height?.Value ?? MiddleStep, volume?.Value ?? MiddleStep);

    void BuildChoices()
    {
        catalog = LobbyCreateCatalog.Build(
            Table("usableresobjiddata.txt", LobbyCreateCatalog.ParseUsableIds), id => context.Data?.GetObject(id), race);
        // A failed read gives null, and parsing null supplies the object that Dress relies on.
        defaultCloth = Table("charactervisualchange.txt", LobbyDefaultCloth.Parse) ?? LobbyDefaultCloth.Parse(null);

        figure = Slider("GDR_SLI_FIGURE", LobbyCreateExplain.Figure, Dress);
        height = Slider("GDR_SLI_HEIGHT", LobbyCreateExplain.Height, () =>
        {
            // This only sets the goal, which StepShape approaches. The zoom depends on the height,
            // so an active one has to be aimed again.
            heightBlend.Aim(BodyShape.HeightOfStep(height!.Value));
            if (zoomed)
                Zoom();
        });
        volume = Slider("GDR_SLI_VOLUME", LobbyCreateExplain.Volume, () => volumeBlend.Aim(volume!.Value));
        protector = Slider("GDR_SLI_PROTECTOR", LobbyCreateExplain.Armour, Dress);
        weapon = Slider("GDR_SLI_WEAPON", LobbyCreateExplain.Weapon, () =>
        {
            // The European range depends on the weapon, so it must be fitted before Dress reads
            // ArmourSet.
            if (!China)
                FitArmour();
            Dress();
        });
        height?.SetRange(0, BodyShape.Steps - 1, MiddleStep);
        volume?.SetRange(0, BodyShape.Steps - 1, MiddleStep);
        // Comes last, since it reads the catalog, sets the ranges of the sliders built above and
        // dresses the first model.
        SetGender(gender);
    }

    /// <summary>
    /// A table that cannot be read or parsed is logged and given as null, so the failure does not
    /// stop the rest of the screen from being built.
    /// </summary>
    T? Table<T>(string table, Func<IEnumerable<string>, T> parse) where T : class
    {
        try
        {
            return parse(Lines(context.Files?.Read("Media", RefObjectTable.TextDataDir + table)));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {table}: {failure.Message}");
            return null;
        }
    }

    LobbySlider? Slider(string control, int what, Action changed)
    {
        var slider = LobbySlider.Build(custom?[control], context.Registry, file, context.LayoutText, layout.Scale, vertical: false);
        if (slider == null)
            return null;
        slider.Changed += _ =>
        {
            changed();
            ShowExplain(what);
        };
        // A touch that changes nothing tells about it, too.
        var owner = custom![control]!.Owner;
        List<Button> buttons = [];
        owner.CollectBelow(buttons, inactiveToo: true);
        foreach (var button in buttons)
            button.Clicked += Touched;
        List<LobbyDrag> drags = [];
        owner.CollectBelow(drags, inactiveToo: true);
        foreach (var drag in drags)
            drag.Dragged += _ => Touched();
        return slider;

        void Touched()
        {
            // Only a change of topic needs a new text here; a new value of the same topic comes
            // through Changed.
            if (explained != what)
                ShowExplain(what);
        }
    }

    void SetGender(int chosen)
    {
        gender = chosen;
        var male = gender == LobbyCreateCatalog.Male;
        LobbyControls.SetButtonPicture(Holder("GDR_BTN_MALE").Button("GDR_BTN_MALE"), male ? @"interface\outer\man_on.ddj" : @"interface\outer\man_off.ddj");
        LobbyControls.SetButtonPicture(Holder("GDR_BTN_FEMALE").Button("GDR_BTN_FEMALE"), male ? @"interface\outer\woman_off.ddj" : @"interface\outer\woman_on.ddj");
        // The floor of 1 keeps the range from running from 1 down to 0 when the catalog has no
        // figure.
        figure?.SetRange(1, Math.Max(1, catalog.Models[gender].Count), figure.Value);
        weapon?.SetRange(0, catalog.Weapons[gender].Count, weapon.Value);
        FitArmour();
        // Without a key to match, Dress builds the model afresh whatever the choices are.
        modelKey = null;
        Dress();
        ShowExplain(LobbyCreateExplain.Weapon);
    }

    /// <summary>Offers the armour that goes with the choices so far.</summary>
    void FitArmour()
    {
        if (China)
        {
            protector?.SetRange(1, Math.Max(1, catalog.Chests[gender].Count), protector.Value);
            return;
        }
        var most = LobbyCreateCatalog.EuropeProtectorMax(WeaponKind);
        // Starts over at 0, because a value picked for one weapon may lie beyond what the next
        // allows.
        protector?.SetRange(0, most, 0);
        protector?.SetEnabled(most > 0);
    }

    /// <summary>Shows the character as chosen. Its files are read on a worker; until then the last one stays.</summary>
    async void Dress()
    {
        if (context.Data is not { } data)
            return;
        var body = Body;
        if (body == 0)
        {
            // This also makes a read still under way drop its result, since its key no longer
            // matches.
            modelKey = null;
            view.SetModel(null);
            return;
        }
        // The shield is no choice of the player: the first one comes along whenever the weapon
        // takes a shield.
        List<uint> items = [Chest, Legs, Boots, Weapon, WeaponSetRules.TakesShield(WeaponRow) ? LobbyCreateCatalog.Pick(catalog.Shields[gender], 1) : 0];
        items.RemoveAll(static id => id == 0);
        // The robe is for a character with neither chest nor legs; either piece leaves it out.
        var robe = Chest == 0 && Legs == 0 ? defaultCloth.Robe(race, gender) : [];
        // The key holds all that the model is built from: body 5 with items 7 and 9 and no robe
        // gives "5:7,9:". A change that ends at the same key builds nothing.
        var key = $"{body}:{string.Join(',', items)}:{string.Join(',', robe)}";
        if (key == modelKey)
            return;
        modelKey = key;
        try
        {
            await ZyrActors.PrefetchAsync(data, body, items, null);
            // The player may have left or chosen again during the read. Only the read whose key
            // still stands may show its model, so a slow older one cannot replace a newer.
            if (Gone || modelKey != key)
                return;
            var model = ZyrActors.BuildCharacter(data, body, items);
            foreach (var piece in robe)
                ZyrEquipment.Equip(model, piece);
            model.Play(ZyrAnimationType.Stand, loop: true);
            view.SetModel(model);
            // The new model has not been given the height and volume yet, and StepShape applies
            // them only while a blend moves.
            ApplyShape();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] create model {body}: {failure.Message}");
            // The failure of an older read must not wipe the model of a newer choice.
            if (!Gone && modelKey == key)
                view.SetModel(null);
        }
    }

    void StepShape(float seconds)
    {
        // Both blends have to step each time. With the two calls joined directly by ||, a growing
        // height would hold the volume still.
        var grows = heightBlend.Step(seconds);
        if (volumeBlend.Step(seconds) || grows)
            ApplyShape();
    }

    void ApplyShape()
    {
        if (!view.Model.Lives())
            return;
        view.Model.Transform.LocalScale = new(heightBlend.Current);
        ZyrBodyShape.ApplyVolume(view.Model, volumeBlend.Current, force: true);
    }

    void ShowExplain(int what)
    {
        explained = what;
        // The counts cap the index because a range can start at 1 over an empty list: figure 1 of
        // 0 models becomes index 0. Height and volume have one text each, at 0.
        var index = what switch
        {
            LobbyCreateExplain.Figure => Math.Min(figure?.Value ?? 1, catalog.Models[gender].Count),
            LobbyCreateExplain.Armour => Math.Min(ArmourSet, catalog.Chests[gender].Count),
            LobbyCreateExplain.Weapon => Math.Min(weapon?.Value ?? 0, catalog.Weapons[gender].Count),
            _ => 0,
        };
        // With no text for the choice, the one shown before stays.
        if (!LobbyCreateExplain.For(race, gender, what, index, out var keys))
            return;
        explain?.SetText("GDR_STA_EXPLAINNAME", context.LayoutText(keys.Title));
        LobbyControls.Paragraph(explain, "GDR_TEXT_EXPLAIN", context.LayoutText(keys.Text));
    }

    void ToggleZoom()
    {
        zoomed = !zoomed;
        LobbyControls.SetButtonPicture(rotate?.Button("GDR_BTN_ZOOM"), zoomed ? @"interface\outer\zoomout.ddj" : @"interface\outer\zoomin.ddj");
        Zoom();
    }

    /// <summary>
    /// Shape reads the sliders and not the blends, so the view aims at the height that the model is
    /// still growing towards.
    /// </summary>
    void Zoom() => view.Zoom(zoomed, LobbyProtocol.HeightFactor(Shape), gender == LobbyCreateCatalog.Female);
}
