using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Puts items on models and takes them off. Main thread only.</summary>
public static partial class ZyrEquipment
{
    /// <summary>Worn equipment, and avatar items over it.</summary>
    public const int LayerBody = 0, LayerAvatar = 1;

    /// <summary>How long an item's motion fades into its next, in milliseconds.</summary>
    const float PartBlendMs = 200;

    // Third and fourth level of item types.
    const int Weapons = 6, DualAxe = 9, Daggers = 13;

    static readonly List<ZyrEffect> Effects = new(8);

    /// <summary>Items put on from now on show neither glow nor effects of their plus.</summary>
    public static bool PlusEffectsOff { get; set; }

    /// <summary>The resources of one of an item's models; weapons for two hands that differ have two.</summary>
    /// <param name="model">Another model than the item's first.</param>
    public static IEnumerable<string> ModelPaths(RefObject item, string? model = null)
    {
        if ((model ?? item.ModelPath) is not { } name)
            return [];
        var path = PathOf(name);
        return item.Type is { IsEquipment: true, T3: Weapons, T4: DualAxe or Daggers } && path.EndsWith(".bsr", StringComparison.OrdinalIgnoreCase)
            ? [path[..^4] + "_l.bsr", path[..^4] + "_r.bsr"]
            : [path];
    }

    /// <summary>The resources of all models that an item may show.</summary>
    public static IEnumerable<string> AllModelPaths(RefObject? item) =>
        item is { Models.Length: > 1 } ? item.Models.SelectMany(model => ModelPaths(item, model)) : item == null ? [] : ModelPaths(item);

    /// <summary>The motions that a weapon asks for; null for anything else.</summary>
    public static string? WeaponGroup(TypeId type, bool european) =>
        type is { IsEquipment: true, T3: Weapons } ? SkillAnimations.WeaponGroup(type.T4, european) : null;

    /// <summary>Puts items on; what isn't equipment is passed over.</summary>
    /// <param name="plusOf">The plus level of an item; without it none shows its glow.</param>
    /// <param name="european">The wearer comes from the west and moves so.</param>
    public static void EquipItems(
        ZyrModel character, GameData data, IEnumerable<uint> itemIds, int layer, Func<uint, byte>? plusOf = null, bool european = false)
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Equip);
        foreach (var id in itemIds)
        {
            if (data.Items?.Get(id) is not { Type.IsEquipment: true } item)
                continue;
            var plus = PlusEffectsOff ? (byte)0 : plusOf?.Invoke(id) ?? 0;
            foreach (var path in ModelPaths(item, character.Sets?.ModelFor(item, character.Sets.SlotOf(id))))
                if (Equip(character, path, layer, data.RareEffects.GetValueOrDefault(item.CodeName),
                    plus == 0 ? null : OptionEffects(item.CodeName), plus, plus == 0 ? null : Glow.For(item, plus)) is { } piece)
                    piece.ItemId = id;
            character.WeaponGroup = WeaponGroup(item.Type, european) ?? character.WeaponGroup;
        }
    }

    /// <summary>Puts one resource on; null when any of its files can't be read, which is reported once and costs only this piece.</summary>
    public static ZyrEquipPiece? Equip(ZyrModel character, string itemPath, int layer = LayerBody, ItemRareEffect? rare = null,
        IReadOnlyList<ItemOptionEffect>? options = null, byte plus = 0, ItemGlowRow? glow = null, int materialSet = 0)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Equipment);
        BsrResource resource;
        try
        {
            resource = ZyrResources.Bsr(itemPath);
        }
        catch (FileNotFoundException)
        {
            ZyrModelBuilder.Warn("Missing item resource " + itemPath);
            return null;
        }
        catch (Exception failure) when (IsUnreadable(failure))
        {
            ZyrModelBuilder.Warn($"Unreadable item resource {itemPath}: {failure.Message}");
            return null;
        }

        ItemFitting? fitting = null;
        try
        {
            fitting = new(character, resource, itemPath, layer);
            fitting.AddMeshes(materialSet);
            fitting.AddTrail();
            AddLights(character, fitting, rare, options, plus, glow);
            fitting.AddMotions();
        }
        catch (Exception failure)
        {
            foreach (var made in fitting?.Piece.Objects ?? [])
                made.Destroy();
            if (!IsUnreadable(failure))
                throw;
            ZyrModelBuilder.Warn($"Unreadable part of {itemPath}: {failure.Message}");
            return null;
        }
        character.Pieces.Add(fitting.Piece);
        character.ApplyOcclusion();
        return fitting.Piece;
    }

    /// <summary>Puts the piece of a visual change on.</summary>
    public static ZyrEquipPiece? EquipRow(ZyrModel? character, VisualChangeRow? row, bool female)
    {
        if (character == null || row?.ModelFor(female) is not { Length: > 0 } path)
            return null;
        var set = 0;
        try
        {
            if (row.MaterialId != 0)
                set = Math.Max(0, ZyrResources.Bsr(path).MaterialSets.FindIndex(each => each.Id == row.MaterialId));
        }
        catch (Exception failure) when (IsUnreadable(failure))
        {
            // Reported below.
        }
        var piece = Equip(character, path, materialSet: set);
        if (piece != null)
            piece.Row = row;
        return piece;
    }

    public static void Unequip(ZyrModel character, ZyrEquipPiece? piece)
    {
        if (piece == null)
            return;
        foreach (var made in piece.Objects)
            if (made.Lives())
                made.Destroy();
        character.Pieces.Remove(piece);
        character.ApplyOcclusion();
    }

    /// <summary>Lets items that move by themselves stand, walk and run with their wearer.</summary>
    public static void FollowMotion(ZyrModel? character, uint type, bool riding)
    {
        if (character != null && type is ZyrAnimationType.Stand or ZyrAnimationType.Walk or ZyrAnimationType.Run)
            foreach (var piece in character.Pieces)
                SetMotion(piece, type, riding);
    }

    /// <summary>Plays a motion of the item itself.</summary>
    public static void SetMotion(ZyrEquipPiece? piece, uint type, bool riding)
    {
        var motion = riding ? ZyrAnimationType.Stand : type;
        if (piece is not { Animator: { } animator, Clips: { } clips } || !clips.TryGetValue(motion, out var clip) ||
            clip == piece.Current && animator.IsPlaying(clip))
            return;
        if (piece.Current != null)
            animator.Stop(piece.Current, PartBlendMs);
        if (clip.IsCyclic)
            animator.PlayLoop(clip, 0, 1, 1);
        else
            animator.PlayOnce(clip, 0, PartBlendMs, 1);
        piece.Current = clip;
        ZyrMotionEffects.Played(animator, piece.Resource.ParticleSets, piece.Bones, piece.Anchor, null, clip, motion, ZyrModel.DefaultGroup);
        // Effects that begin now are as hidden as their weapon.
        ZyrMotionEffects.WeaponHidden(animator, piece.Hidden);
    }

    /// <summary>Shows or hides weapons; their effects run on unseen.</summary>
    public static void ShowWeapon(ZyrModel character, bool show)
    {
        foreach (var piece in character.Pieces)
        {
            if (!piece.Weapon)
                continue;
            piece.Hidden = !show;
            ZyrMotionEffects.WeaponHidden(piece.Animator, !show);
            foreach (var made in piece.Objects)
                if (made.Lives())
                    Show(made, show);
        }
    }

    /// <summary>Whether what hangs there goes with the weapon when that is put away.</summary>
    public static bool HidesWithWeapon(int attachPoint) => attachPoint is 6 or 7 or 14 or 15;

    /// <summary>The resource path of a model as tables name it.</summary>
    internal static string PathOf(string model) => @"res\" + model.TrimStart('\\');

    static bool IsUnreadable(Exception failure) => failure is FormatException or NotSupportedException or IOException;

    static void Show(SceneObject made, bool show)
    {
        if (made.Has<Engine.Drawing.Renderer>(out _) && !made.Has<ZyrEffect>(out _))
        {
            made.ActiveSelf = show;
            return;
        }
        made.ActiveSelf = true;
        Effects.Clear();
        made.CollectBelow(Effects, inactiveToo: true);
        foreach (var effect in Effects)
            effect.Hidden = !show;
        Effects.Clear();
    }
}
