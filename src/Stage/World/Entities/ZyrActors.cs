using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Makes the models of everybody and everything that the reference tables know. Each kind is built once; all of its
/// kind are copies. Main thread only, but for the reading ahead.
/// </summary>
public static partial class ZyrActors
{
    const string MissingModel = @"res\mob\china\mangnyang.bsr";

    static readonly Dictionary<string, ZyrModel> Templates = [];
    static SceneObject? holder;

    static ZyrActors() => ZyrAssetSweep.BeforeSweep += SweepTemplates;

    public static int TemplateCount => Templates.Count;

    /// <summary>A new model of a resource.</summary>
    public static ZyrModel BuildShared(string bsrPath, int materialSet = 0)
    {
        var key = TemplateKey(bsrPath, materialSet);
        if (!Templates.TryGetValue(key, out var template) || template.Gone)
        {
            using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Template);
            using var building = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.TemplateBuild);
            template = ZyrModelBuilder.BuildResource(bsrPath, materialSet);
            if (!holder.Lives())
                holder = new("_actor_templates") { ActiveSelf = false };
            template.Owner.Attach(holder);
            Templates[key] = template;
        }
        using var copying = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.TemplateCopy);
        var model = ZyrModelBuilder.Clone(template);
        model.Owner.Add<ZyrActorClone>(clone => clone.Key = key);
        return model;
    }

    public static string TemplateKey(string bsrPath, int materialSet) => materialSet < 1 ? bsrPath : $"{bsrPath}|{materialSet}";

    /// <summary>Builds somebody with everything that he wears.</summary>
    /// <exception cref="InvalidOperationException">There is no such object, or it has no model.</exception>
    public static ZyrModel BuildCharacter(GameData data, in ActorLook look)
    {
        var body = data.GetObject(look.RefObjId) ?? throw new InvalidOperationException($"Unknown RefObjID {look.RefObjId}");
        if (string.IsNullOrEmpty(body.ModelPath))
            throw new InvalidOperationException(body.CodeName + " has no model");
        var path = ZyrEquipment.PathOf(look.FormModel ?? body.ModelPath);
        if (look.IsBare)
            return BuildShared(path, SetIndex(path, look.MaterialSetId));

        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Body);
        var model = BuildShared(path);
        try
        {
            model.Sets = look.Sets ?? ZyrSetModels.Fresh(data, look.Equipment);
            var dress = Dressed(data, look);
            model.MotionFamily = dress.MotionFamily;
            var european = IsEuropean(body);
            ZyrEquipment.EquipItems(model, data, dress.Worn, ZyrEquipment.LayerBody, look.PlusOf, european);
            ZyrEquipment.EquipItems(model, data, dress.Shown, ZyrEquipment.LayerAvatar, null, european);
            // A rider keeps the motions of the weapon that he has put away.
            if (look.Riding)
                model.WeaponGroup ??= look.Equipment?.Select(id => data.Items?.Get(id) is { } item ? ZyrEquipment.WeaponGroup(item.Type, european) : null)
                    .FirstOrDefault(static group => group != null);
            foreach (var row in dress.Rows)
                EquipRow(model, row, IsFemale(body));
            model.ApplyOcclusion();
            return model;
        }
        catch
        {
            model.Owner.Destroy();
            throw;
        }
    }

    /// <summary>Builds somebody from ids.</summary>
    /// <param name="plusOf">Plus levels of the equipment, by which it glows.</param>
    public static ZyrModel BuildCharacter(
        GameData data, uint refObjId, IReadOnlyCollection<uint>? equipment = null, IReadOnlyCollection<uint>? avatars = null, Func<uint, byte>? plusOf = null) =>
        BuildCharacter(data, new ActorLook(refObjId, equipment, avatars) { PlusOf = plusOf });

    /// <summary>Builds somebody with what he wears.</summary>
    /// <param name="skillLooks">As he looks in the world now; else he himself, whatever body and looks skills give him.</param>
    public static ZyrModel BuildCharacter(GameData data, ZyrEntity entity, bool skillLooks = false) =>
        BuildCharacter(data, ActorLook.Of(data, entity, skillLooks) with
        {
            Sets = skillLooks && ZyrModelChange.Of(entity) == null && ZyrPlayerLook.Of(entity) == null ? ZyrSetModels.For(data, entity) : null,
        });

    /// <summary>Gives somebody a new model if he has one; a failure is told and leaves him as he is.</summary>
    internal static void Rebuild(GameData data, ZyrEntity entity, string why)
    {
        if (!entity.Model.Lives())
            return;
        try
        {
            entity.ReplaceModel(BuildCharacter(data, entity, skillLooks: true));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {why} {entity.UniqueId}: {failure.Message}");
        }
        ZyrVisualClock.RefitNextFrame(entity);
    }

    /// <summary>Puts the piece of a visual change on; an item's extra piece may exist for one sex only.</summary>
    public static ZyrEquipPiece? EquipRow(ZyrModel model, VisualChangeRow row, bool female) =>
        ZyrEquipment.EquipRow(model, row, row.ConditionId == VisualChangeTable.ConditionAddAttach ? row.MaleModel == null : female);

    public static bool Wears(ZyrModel model, uint itemId, int layer) => model.Pieces.Exists(piece => piece.ItemId == itemId && piece.Layer == layer);

    /// <summary>Whether the model can be built at once, without reading files.</summary>
    /// <param name="formModel">A boss's form, in place of the model of its row.</param>
    public static bool IsReady(GameData data, uint refObjId, IReadOnlyCollection<uint>? equipment, IReadOnlyCollection<uint>? avatars,
        int materialSetId = 0, string? formModel = null)
    {
        if (!IsEmpty(equipment) || !IsEmpty(avatars))
            return false;
        if ((formModel ?? data.GetObject(refObjId)?.ModelPath) is not { Length: > 0 } model)
            return true;
        var path = ZyrEquipment.PathOf(model);
        return Templates.TryGetValue(TemplateKey(path, SetIndex(path, materialSetId)), out var template) && template.Lives();
    }

    public static bool IsEmpty(IReadOnlyCollection<uint>? ids) => ids is not { Count: > 0 };

    /// <summary>Drops templates that nobody is a copy of.</summary>
    public static void SweepTemplates()
    {
        var clones = new List<ZyrActorClone>();
        Scene.Current.Collect(clones, inactiveToo: true);
        var used = clones.Select(static clone => clone.Key).ToHashSet();
        foreach (var (key, template) in Templates)
            if (template.Gone || !used.Contains(key))
            {
                Templates.Remove(key);
                if (template.Lives())
                    template.Owner.Destroy();
            }
    }

    /// <summary>Stands in for a model that can't be built.</summary>
    public static ZyrModel BuildMissing() => BuildShared(MissingModel);

    static bool IsEuropean(RefObject body) => body.Country == 1;
    static bool IsFemale(RefObject body) => body.Gender == 0;

    /// <summary>The index of a material set; the first one when there is none of that id.</summary>
    public static int SetIndex(string path, int materialSetId)
    {
        try
        {
            return materialSetId <= 0 ? 0 : MonsterLooks.SetIndex(ZyrResources.Bsr(path).MaterialSets, materialSetId);
        }
        catch (Exception)
        {
            return 0; // The build reports it.
        }
    }
}
