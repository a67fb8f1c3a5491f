using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Practice.Play;

/// <summary>The steps among the characters that many journeys share.</summary>
public static class CharacterSteps
{
    /// <summary>Scenes load and the camera flies, which takes its time on a slow machine.</summary>
    public const double SceneSeconds = 180;

    /// <summary>Half the height of a body, in units.</summary>
    const float Waist = 9;

    static CharacterSelectScreen? Select => Scene.Current.First<CharacterSelectScreen>();

    /// <summary>Logs in and waits until the characters stand there.</summary>
    public static async Task ToCharacters(this Player player)
    {
        await player.ToLogin();
        await player.LogIn();
        await player.SeeCharacters();
    }

    public static bool AreThere => Select is { ShowsOverview: true, CharactersStand: true };

    public static async Task SeeCharacters(this Player player)
    {
        await player.Until(static () => AreThere, "the characters stand there", SceneSeconds);
        await player.Pause(1.2);
    }

    /// <summary>Taps a character's body and waits until the camera has come to it.</summary>
    public static async Task TapCharacter(this Player player, string name)
    {
        var body = Body(name) ?? throw new InvalidOperationException($"{name} isn't there");
        var place = Cameras.Main!.ToScreen(body.Transform.Position + new Vector3(0, Waist, 0));
        await player.Tap(new Vector2(place.X, place.Y));
        await player.SeeChosen(name);
    }

    /// <param name="name">Behind it, characters of further accounts carry a number.</param>
    public static async Task SeeChosen(this Player player, string name)
    {
        await player.Until(() => Select?.ChosenName?.StartsWith(name, StringComparison.Ordinal) == true, $"{name} is chosen", SceneSeconds);
        await player.Pause(0.5);
    }

    /// <summary>Chooses the first character and enters the world with him.</summary>
    public static async Task EnterWorld(this Player player)
    {
        await player.TapCharacter(Names.Account.Man);
        await player.Tap("GDR_BTN_START");
    }

    /// <summary>Begins a new character: its race is to be chosen.</summary>
    public static async Task ToRaces(this Player player)
    {
        await player.Tap("GDR_BTN_CREATE");
        await player.SeeRaces();
    }

    public static Task SeeRaces(this Player player) =>
        player.Until(static () => Select is { ShowsRaces: true }, "the races can be chosen", SceneSeconds);

    /// <summary>Taps the arrow at the end of one of a new character's sliders.</summary>
    public static async Task More(this Player player, string slider)
    {
        var arrow = (await player.See(slider)).Owner.Find("GDR_BTN_NEXT")!;
        await player.Tap(((UiRect)arrow.Transform).ScreenArea.Center);
    }

    /// <summary>Taps the idol of a race, which tells about it.</summary>
    /// <param name="resource">The idol's file.</param>
    public static async Task TapIdol(this Player player, string resource)
    {
        var idol = Models().Find(model => resource.EndsWith($"\\{model.Owner.Name}.bsr", StringComparison.Ordinal)) ?? throw new InvalidOperationException($"{resource} isn't there");
        var box = idol.Resource.BoundingBox!;
        var place = Cameras.Main!.ToScreen(idol.Transform.ToWorld(new Vector3(box[0] + box[3], box[1] + box[4], box[2] + box[5]) / 2));
        await player.Tap(new Vector2(place.X, place.Y));
    }

    static ZyrModel? Body(string name) => Models().Find(model => model.Owner.Name == name) ?? Models().Find(model => model.Owner.Name.StartsWith(name, StringComparison.Ordinal));

    static List<ZyrModel> Models()
    {
        var models = new List<ZyrModel>();
        Scene.Current.Collect(models);
        return models;
    }
}
