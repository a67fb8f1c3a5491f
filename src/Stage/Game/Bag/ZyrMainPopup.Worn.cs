using System.Globalization;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the player wears, on two pages, around himself. Sizes are desktop pixels.
public sealed partial class ZyrMainPopup
{
    const int SpecialDress = 8;
    const string PlacePicture = @"interface\equipment\equip_slot_";

    // Numbers in the layout.
    const int FirstWornId = 100, FirstAvatarId = 113, StageId = 5, TurnLeftId = 10, TurnRightId = 11, TurnBackId = 12;
    const int ToAvatarsId = 13, ToWornId = 14, SkillsId = 500, PointsTitleId = 9000, PointsId = 9001;

    static readonly (string Picture, int X, int Y)[] wornGrounds =
    [
        ("helm", 1, 82), ("mail", 1, 125), ("shoulderguard", 137, 82), ("gauntlet", 137, 125), ("pants", 1, 168), ("boots", 137, 168),
        ("weapon", 0, 0), ("shield", 122, 0), ("specialdress", 137, 304), ("earring", 1, 211), ("necklace", 137, 211), ("l_ring", 1, 254), ("r_ring", 137, 254),
    ];
    static readonly (string Picture, int X, int Y)[] avatarGrounds =
        [("helm", 1, 82), ("cloth", 1, 125), ("pandernt", 137, 125), ("plag", 137, 82), ("extraneous01", 1, 169)];

    readonly PcWindow equipment;
    readonly PcSlot?[] wornPlaces, avatarPlaces;
    readonly UiRect?[] wornPictures, avatarPictures;
    readonly ZyrCharacterPreview? preview;
    readonly PcText pointsTitle, points;
    int myCountry = ItemWearer.Unknown;
    bool hasPoints = true, knowsPoints;

    /// <summary>Shows the player beside his equipment; again after each change of looks.</summary>
    public void SetCharacter(ZyrEntity? me, Func<ZyrEntity, ZyrModel?> build)
    {
        myCountry = me != null && context.Data?.GetObject(me.RefObjId)?.Country is (0 or 1) and var country ? country : ItemWearer.Unknown;
        Refresh();
        if (preview == null)
            return;
        (preview.Source, preview.Build) = (me, build);
        preview.Invalidate();
    }

    /// <summary>The number below the equipment.</summary>
    public void SetItemPoints(int count)
    {
        points.Text = count.ToString(CultureInfo.InvariantCulture);
        knowsPoints = true;
        ShowPoints();
    }

    // Until the server has counted them, a number would be wrong.
    void ShowPoints() => pointsTitle.Rect.ParentRect!.Owner.ActiveSelf = points.Rect.ParentRect!.Owner.ActiveSelf = hasPoints && knowsPoints;

    /// <summary>Turns to the avatar's items or back.</summary>
    public void ShowAvatars(bool avatars)
    {
        ClearSelection();
        for (var i = 0; i < wornPlaces.Length; i++)
            Show(!avatars || i == SpecialDress, wornPlaces[i]?.Rect, wornPictures[i]);
        for (var i = 0; i < avatarPlaces.Length; i++)
            Show(avatars, avatarPlaces[i]?.Rect, avatarPictures[i]);
        Show(!avatars, equipment.ById.GetValueOrDefault(ToAvatarsId));
        Show(avatars, equipment.ById.GetValueOrDefault(ToWornId));
        spirit.PageTurned(avatars);
        Refresh();

        static void Show(bool shown, params ReadOnlySpan<UiRect?> parts)
        {
            foreach (var part in parts)
                part?.Owner.ActiveSelf = shown;
        }
    }

    PcSlot?[] MakeWornPlaces(int count, int firstId) =>
        [.. Enumerable.Range(0, count).Select(i => equipment.ById.GetValueOrDefault(firstId + i) is { } rect ? MakeSlot(rect, (byte)i) : null)];

    ZyrAvatarSkillWindow? MakeSpiritSkills(SkillCoolTimes coolTimes)
    {
        if (equipment.ById.GetValueOrDefault(SkillsId) is not { } host)
            return null;
        try
        {
            return new(host, context, coolTimes, id => context.Data?.Skills?.Get(id) is { } skill && UseSkill?.Invoke(skill) == true);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the skills of spirits have no window", failure);
            return null;
        }
        finally
        {
            host.Owner.ActiveSelf = false;
        }
    }

    PcText PointsLine(int id, string name, int y, string text)
    {
        var line = equipment.ById.GetValueOrDefault(id)?.Owner.GetBelow<PcText>(inactiveToo: true);
        if (line == null)
        {
            line = PcLayoutBuilder.AddText(equipment.Root, "", 50, y, 74, 14, Alignment.MiddleCenter, Vector4.One, context.Scale);
            line.Rect.ParentRect!.Owner.Name = name;
        }
        (line.Text, line.Bold) = (text, true);
        ZyrUi.Shade(line, distance: context.Scale);
        return line;
    }

    /// <summary>The player himself lies right above his ground, and below all places.</summary>
    ZyrCharacterPreview? MakePreview()
    {
        if (equipment.ById.GetValueOrDefault(StageId) is not { } ground)
            return null;
        var figure = PcLayoutBuilder.Place(equipment.Root, "Character", 2, 15, 176, 318, context.Scale);
        figure.Owner.Index = ground.Owner.Index + 1;
        var made = figure.Owner.Add<ZyrCharacterPreview>();
        (made.TurnLeft, made.TurnRight) = (Holding(TurnLeftId), Holding(TurnRightId));
        equipment.ButtonById(TurnBackId)?.Clicked += made.ResetTurn;
        return made;

        PcHoldButton? Holding(int id) => equipment.ById.GetValueOrDefault(id)?.Owner.Add<PcHoldButton>();
    }

    UiRect?[] DrawGrounds(string name, (string Picture, int X, int Y)[] grounds)
    {
        const int side = 40, weaponSide = 56;
        return [.. grounds.Select((ground, i) =>
        {
            var size = ground.Picture is "weapon" or "shield" ? weaponSide : side;
            var rect = PcLayoutBuilder.AddPicture(equipment.Root, $"{name} {i}", PlacePicture + ground.Picture + ".ddj", ground.X, ground.Y, size, size, context.Scale)?.Rect;
            var below = preview?.Owner ?? equipment.ById.GetValueOrDefault(StageId)?.Owner;
            if (rect != null && below != null)
                rect.Owner.Index = below.Index + 1;
            return rect;
        })];
    }
}
