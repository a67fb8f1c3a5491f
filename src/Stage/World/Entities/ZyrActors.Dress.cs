using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>What of a character's things shows, and what has to be read for it.</summary>
static partial class ZyrActors
{
    /// <summary>Decides what shows when several things want the same place on the body.</summary>
    public static Dress Dressed(GameData data, in ActorLook look)
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Dress);
        var avatars = look.Avatars;
        var pieces = new List<VisualPiece>();
        var ids = new List<uint>(); // 0 for a row
        var table = data.VisualChanges;
        foreach (var id in avatars ?? [])
        {
            var item = data.Items?.Get(id);
            Add(new(item), id);
            if (look.Hour is { } hour && table.TimeRow(item?.CodeName, hour) is { } row)
                Add(new(row), 0);
        }
        // What was put on last goes first.
        foreach (var id in Enumerable.Reverse(FullJobSuit.Visible(RideLook.Visible(look.Equipment, TypeOf, look.Riding), TypeOf, FullJobSuit.Enabled)))
            Add(new(data.Items?.Get(id)), id);
        foreach (var row in look.SkillRows ?? [])
            if (row != null)
                Add(new(row), 0);

        var shown = table.Worn(pieces, out var motionFamily);
        var dress = new Dress([], [], [], motionFamily);
        for (var i = 0; i < pieces.Count; i++)
        {
            if (!shown[i])
                continue;
            if (pieces[i].Direct is { } row)
            {
                dress.Rows.Add(row);
                continue;
            }
            (avatars?.Contains(ids[i]) == true ? dress.Shown : dress.Worn).Add(ids[i]);
            if (table.AddAttach(pieces[i].Code) is { FirstModel: not null } extra)
                dress.Rows.Add(extra);
        }
        dress.Worn.Reverse();
        return dress;

        TypeId? TypeOf(uint id) => data.Items?.Get(id)?.Type;

        void Add(VisualPiece piece, uint id)
        {
            pieces.Add(piece);
            ids.Add(id);
        }
    }

    /// <summary>Brings a model in line with other clothes, leaving what stays as it is.</summary>
    /// <returns>Whether it moves in another way now: its loops should begin anew.</returns>
    public static bool Redress(ZyrModel model, GameData data, in ActorLook look)
    {
        var (european, female) = data.GetObject(look.RefObjId) is { } body ? (IsEuropean(body), IsFemale(body)) : default;
        var dress = Dressed(data, look);
        for (var i = model.Pieces.Count - 1; i >= 0; i--)
        {
            var piece = model.Pieces[i];
            var stays = piece.Row != null ? dress.Rows.Contains(piece.Row)
                : piece.ItemId == 0 || (piece.Layer == ZyrEquipment.LayerAvatar ? dress.Shown : dress.Worn).Contains(piece.ItemId);
            if (!stays)
                ZyrEquipment.Unequip(model, piece);
        }
        ZyrEquipment.EquipItems(model, data, dress.Worn.FindAll(id => !Wears(model, id, ZyrEquipment.LayerBody)), ZyrEquipment.LayerBody, look.PlusOf, european);
        ZyrEquipment.EquipItems(model, data, dress.Shown.FindAll(id => !Wears(model, id, ZyrEquipment.LayerAvatar)), ZyrEquipment.LayerAvatar, null, european);
        foreach (var row in dress.Rows)
            if (!model.Pieces.Exists(piece => piece.Row == row))
                EquipRow(model, row, female);
        model.ApplyOcclusion();

        var changes = !string.Equals(model.MotionFamily, dress.MotionFamily, StringComparison.OrdinalIgnoreCase);
        model.MotionFamily = dress.MotionFamily;
        return changes;
    }

    /// <summary>Dresses somebody's present model as he looks now.</summary>
    /// <param name="quiet">Without effects.</param>
    public static void RedressInPlace(GameData? data, ZyrEntity? entity, bool quiet)
    {
        if (data == null || !entity.Lives() || !entity.Model.Lives() || entity.ShowsDieModel || ZyrModelChange.Of(entity) != null)
            return;
        var movesOtherwise = Redress(entity.Model, data, ActorLook.Of(data, entity, inWorld: true));
        ZyrSkillLooks.Sync(data, entity, quiet);
        if (movesOtherwise)
            entity.RestartLoops();
    }

    /// <summary>Reads everything that a character needs, on a worker.</summary>
    /// <param name="formModel">A boss's form, in place of the model of its row.</param>
    /// <param name="isOfCrowd">One of the many who may come into sight at once.</param>
    public static Task PrefetchAsync(GameData data, uint refObjId, IReadOnlyCollection<uint>? equipment, IReadOnlyCollection<uint>? avatars,
        Func<uint, byte>? plusOf = null, string? formModel = null, bool isOfCrowd = false)
    {
        var body = data.GetObject(refObjId);
        var paths = new List<string>();
        var effects = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        var glows = new List<string>();
        if ((formModel ?? body?.ModelPath) is { Length: > 0 } model)
            paths.Add(ZyrEquipment.PathOf(model));
        var bodies = paths.Count;
        var weapons = new List<TypeId>();
        foreach (var (id, isWorn) in (equipment ?? []).Select(static id => (id, true)).Concat((avatars ?? []).Select(static id => (id, false))))
        {
            if (data.Items?.Get(id) is not { Type.IsEquipment: true } item)
                continue;
            paths.AddRange(ZyrEquipment.AllModelPaths(item));
            ItemEffects(data, item, isWorn ? plusOf?.Invoke(id) ?? 0 : (byte)0, effects, glows);
            if (isWorn)
                weapons.Add(item.Type);
        }
        if (paths.Count == 0)
            return Task.CompletedTask;

        var groups = ModelPrefetch.BodyGroups(ModelPrefetch.WeaponGroup(weapons, body != null && IsEuropean(body)));
        ZyrTextureCache.Init();
        var files = ClientFiles.Files;
        return ZyrLoads.Run("model prefetch", () =>
        {
            for (var i = 0; i < paths.Count; i++)
            {
                ZyrResources.Prefetch(paths[i], files);
                try
                {
                    var isBody = i < bodies;
                    var resource = ZyrResources.Bsr(paths[i], files);
                    var wanted = isBody ? groups : ModelPrefetch.BodyGroups(null);
                    foreach (var clip in ModelPrefetch.Clips(resource, wanted, partClips: !isBody))
                        ZyrAnimationCache.Get(clip, files);
                    ModelPrefetch.Effects(resource, wanted, effects);
                }
                catch (Exception)
                {
                    // The main thread reads it again and tells.
                }
            }
            ZyrEffectAsset.ReadAhead(effects, files);
            ZyrTextureCache.DecodeAhead(glows, "Data", files);
        }, isOfCrowd);
    }

    /// <summary>Adds the effects and glow textures that an item shows at a plus level.</summary>
    public static void ItemEffects(GameData data, RefObject item, byte plus, ISet<string> effects, ICollection<string> glows)
    {
        Add(data.RareEffects.GetValueOrDefault(item.CodeName)?.Effect);
        if (plus == 0 || ZyrEquipment.PlusEffectsOff)
            return;
        foreach (var option in ZyrEquipment.OptionEffects(item.CodeName) ?? [])
            if (option.Applies(plus))
                Add(option.Effect);
        if (ZyrEquipment.Glow.For(item, plus) is { Texture: not "" } glow)
            glows.Add(glow.Texture);

        void Add(string? effect)
        {
            if (!string.IsNullOrEmpty(effect))
                effects.Add(effect);
        }
    }

    /// <param name="Worn">Items of the equipment.</param>
    /// <param name="Shown">Avatar items over them.</param>
    /// <param name="MotionFamily">Motions that the dress asks for.</param>
    public sealed record Dress(List<uint> Worn, List<uint> Shown, List<VisualChangeRow> Rows, string? MotionFamily);
}
