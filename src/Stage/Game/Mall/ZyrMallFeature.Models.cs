using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// How the player looks in what he tries on.
public sealed partial class ZyrMallFeature
{
    const int LastHour = 23;

    Dictionary<string, RefObject>? charactersByCode;

    /// <summary>A creature by its code name.</summary>
    internal RefObject? CharacterByCode(string code)
    {
        if (charactersByCode == null)
        {
            charactersByCode = new(StringComparer.OrdinalIgnoreCase);
            foreach (var row in World.Data?.Characters?.All ?? [])
                if (row.CodeName != "")
                    charactersByCode[row.CodeName] = row;
        }
        return charactersByCode.GetValueOrDefault(code);
    }

    /// <summary>Whether it fits the player's character, as far as one can see before it is his.</summary>
    internal bool CanWear(MallPackage package) => package.First?.AsItem() is { Ref: { } row } item &&
        (!row.Type.IsEquipment || ItemSlotRules.CanUse(item, ItemTooltip.Me?.Invoke(), -1, TradeUi.TooltipData));

    internal void EquipRefused() =>
        World.SystemLine(Text("UIIT_MSG_STRGERR_EQUIPITEM", "Cannot equip the selected item"), ServerMessages.LineType(ServerMessages.Item));

    /// <summary>Reads the files of the player's figure and of his pets on workers.</summary>
    internal Task ReadModels(IReadOnlyCollection<uint> tried, IEnumerable<RefObject> pets) => World is not { Player: { } me, Data: { } data } ? Task.CompletedTask
        : Task.WhenAll(pets.Select(pet => ZyrActors.PrefetchAsync(data, pet.Id, null, null)).Prepend(ZyrActors.PrefetchAsync(data, me.RefObjId, me.Equipment, Avatars(me, data, tried), me.PlusOf)));

    /// <param name="tried">Items.</param>
    internal ZyrModel? BuildModel(IReadOnlyCollection<uint> tried, int hour)
    {
        if (World is not { Player: { } me, Data: { } data })
            return null;
        var model = ZyrActors.BuildCharacter(data, ActorLook.Of(data, me, inWorld: false) with { Avatars = Avatars(me, data, tried), Hour = Math.Clamp(hour, 0, LastHour) });
        model.Transform.LocalScale = new(BodyShape.Height(me.BodyScale));
        ZyrBodyShape.ApplyVolume(model, me.BodyScale);
        return model;
    }

    /// <summary>Whether something looks otherwise at the new hour.</summary>
    internal bool TimeLookDiffers(IReadOnlyCollection<uint> tried, int built, int hour) =>
        built != hour && World is { Player: { } me, Data: { } data } && Avatars(me, data, tried).Exists(id =>
            data.Items?.Get(id)?.CodeName is { } code && data.VisualChanges.TimeRow(code, built) != data.VisualChanges.TimeRow(code, hour));

    /// <summary>Starts the effects of what is worn only at this hour.</summary>
    /// <param name="stage">Holds the model.</param>
    internal List<ZyrSystemDeco> StartTimeLooks(ZyrModel model, SceneObject stage)
    {
        List<ZyrSystemDeco> looks = [];
        if (World is not { Player: { } me, Data: { } data })
            return looks;
        VisualChangeRow[] rows = [.. model.Pieces.Select(static piece => piece.Row).Where(ZyrTimeLooks.HasConditions).OfType<VisualChangeRow>().Distinct()];
        if (rows.Length == 0)
            return looks;
        // Effects belong to somebody. He does nothing by himself, the preview moves him.
        var holder = new SceneObject("Mall preview character", stage);
        var figure = holder.Add<ZyrEntity>(static figure => figure.IsEnabled = false);
        (figure.RefObjId, figure.BodyScale) = (me.RefObjId, me.BodyScale);
        figure.Init(0, SpawnKind.Player, null, null, model);
        model.Animator?.IsDriven = false;
        foreach (var row in rows)
            if (ZyrTimeLooks.Attach(data, figure, row) is { } look)
                looks.Add(look);
        return looks;
    }

    /// <summary>Pets with their places beside the player.</summary>
    internal List<(ZyrModel Pet, Vector3 Place)> BuildPets(IEnumerable<RefObject> rows)
    {
        List<(ZyrModel, Vector3)> pets = [];
        foreach (var row in rows)
            try
            {
                var pet = ZyrActors.BuildCharacter(World.Data!, new ActorLook(row.Id) { MaterialSetId = MallLooks.TryOnMaterialSetId(row.TextureType) });
                pet.Transform.LocalScale = new(PickVolume.ModelScale(row));
                var (x, y, z) = MallRules.PetPlace(row);
                pets.Add((pet, new(x, y, z)));
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] mall pet {row.CodeName}: {failure.Message}");
            }
        return pets;
    }

    static List<uint> Avatars(ZyrEntity me, GameData data, IReadOnlyCollection<uint> tried) =>
        MallTryOn.Shown(me.Avatars, tried, id => data.Items?.Get(id));
}
