namespace ZyrMobile.Practice.Play.Journeys;

public sealed class SoundJourney : Journey
{
    /// <summary>Samples of the device's buffer.</summary>
    const int Buffer = 480;

    public override string Name => "sound";
    public override string Shows => "what is heard: the title's music, a click, the village by day and night, a fight, steps on stone and grass";

    public override string Servers => "Wolves=1";
    public override bool TakesItsTime => true;

    public override async Task Go(Player player)
    {
        using var recorder = new SoundRecorder(player.Host);
        await Hear("maintheme_cut");
        var begun = recorder.Length;
        await player.ToLogin();
        Check(recorder.Names.Contains("button_click"), "no button clicked");
        await player.LogIn();
        await player.SeeCharacters();
        var gap = recorder.LongestGap(begun);
        Check(gap <= Buffer, $"the music breaks off for {gap} samples");

        await player.EnterVillage();
        var sky = Scene.Current.First<ZyrEnvironment>()!;
        sky.SetHour(12);
        await Hear("hollowbrook");
        await Hear("leaves");
        sky.SetHour(23);
        await Hear("crickets");
        sky.SetHour(12);

        var wolf = await player.Spot(Names.Objects.Wolf, "a wolf");
        await player.Attack(wolf);
        await Hear("swing_");
        await Hear("hit_");
        await player.Beat(wolf);

        // From the square into the woods; a wolf that bites would stop him.
        WorldSteps.World!.Services.AutoPathTo(Names.Regions.Village, 715, 1465);
        await Hear("step_stone");
        await Hear("step_grass");
        await player.Picture("walked");
        player.Keep(recorder);
        Check(recorder.Loudest is > 0.05f and < 1.0001f, $"the loudest sample is {recorder.Loudest}");

        async Task Hear(string sound)
        {
            recorder.Names.Clear();
            await player.Until(() => recorder.Names.Any(name => name.StartsWith(sound, StringComparison.Ordinal)), $"hear \"{sound}\"", 60);
        }
    }

    static void Check(bool holds, string otherwise)
    {
        if (!holds)
            throw new InvalidOperationException(otherwise);
    }
}
