using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>
/// Shows the choice of a character once behind the intro's picture, and with it a dressed person, see-through and solid.
/// Pictures are read then, code is compiled, and the graphics card has its programs ready: some drivers take a second for
/// each at its first use, and the characters would appear with a jerk.
/// </summary>
static class LobbyRehearsal
{
    const float Distance = 50;

    public static async Task Run(LobbyContext context)
    {
        // A canvas of its own draws the screen alone, as it will be. Without a scene or a login nothing comes of it.
        var canvas = ZyrUi.Fill(ZyrUi.Rect(context.Canvas, "Rehearsal"));
        canvas.Owner.Index = 0;
        canvas.Owner.Add<Canvas>();
        ZyrModel? person = null;
        try
        {
            // It only shows: the keys are the title's.
            CharacterSelectScreen.Show(new() { Canvas = canvas, Registry = context.Registry, Data = context.Data }, askList: false).IsEnabled = false;
            person = await Person(context);
            if (person == null || context.Camera is not { Gone: false } camera)
                return;
            person.Owner.Attach(camera.Owner);
            person.Transform.SetLocal(new(0, 0, Distance), Quaternion.Identity, Vector3.One);
            foreach (var opacity in (float[])[0.5f, 1])
            {
                ZyrModelAlpha.Set(person, opacity);
                await MainThread.NextFrame();
                await MainThread.NextFrame();
            }
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] lobby rehearsal: {failure.Message}");
        }
        finally
        {
            canvas.Owner.Destroy();
            person?.Owner.Destroy();
        }
    }

    static async Task<ZyrModel?> Person(LobbyContext context)
    {
        if (context.Data is not { } data)
            return null;
        var catalog = await ZyrLoads.Run("first character", () => CharacterCreateScreen.Catalog(context, LobbyCreateCatalog.RaceChina));
        var body = LobbyCreateCatalog.Pick(catalog.Models[LobbyCreateCatalog.Male], 1);
        if (body == 0)
            return null;
        uint[] items =
        [
            .. from list in (List<uint>[][])[catalog.Chests, catalog.Legs, catalog.Boots, catalog.Weapons, catalog.Shields]
               select LobbyCreateCatalog.Pick(list[LobbyCreateCatalog.Male], 1) into item
               where item != 0
               select item,
        ];
        await ZyrActors.PrefetchAsync(data, body, items, null);
        return ZyrActors.BuildCharacter(data, body, items);
    }
}
