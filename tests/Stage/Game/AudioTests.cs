using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class AudioTests : IDisposable
{
    const string Grass = "PLAYER:snd_run1:-:FIELD:GRASS:-", Step = @"prim\snd\people\step_grass1.wav", Leaves = @"prim\snd\env\leaves.wav";

    readonly ModelStage stage = new();
    readonly ZyrAudio audio;

    public AudioTests()
    {
        Sounds.IsPaused = true; // What plays goes on until the test lets time pass.
        ZyrAudio.SoundVolume = 0.8f;
        ZyrAudio.MusicVolume = 0.5f;
        audio = ZyrAudio.Instance;
        Until(static () => ZyrAudio.Table != null);
    }

    public void Dispose()
    {
        Sounds.IsPaused = false;
        stage.Dispose();
    }

    [Fact]
    public void NearSoundsPlayAndOthersDont()
    {
        foreach (var variant in "123")
            Load(Step.Replace('1', variant));
        var ear = stage.Camera.Transform.Position;
        Assert.False(audio.PlayNamed(Grass, ear + new Vector3(601, 0, 0)));
        Assert.False(audio.PlayNamed("PLAYER:snd_run1:-:FIELD:CLOUD:-", ear));
        Assert.True(audio.PlayNamed(Grass, ear + new Vector3(50, 0, 0)));
        Assert.True(Playing().Single().Pan > 0.5f);

        audio.PlayPath(Step, ear + new Vector3(350, 0, 0));
        ZyrAudio.SoundVolume = 0;
        audio.PlayPath(Step);
        Assert.False(audio.PlayNamed(Grass, ear) || ZyrAudio.PlayUi("snd_error"));
        Assert.Equal(1, audio.PlayingVoices);
        // Surroundings have a volume of their own.
        audio.PlayFlat(Step, -500);
        Assert.Equal(2, audio.PlayingVoices);
    }

    [Fact]
    public void TheQuietestVoiceGivesWayToALouderSound()
    {
        Load(Step);
        for (var i = 0; i < ZyrAudio.MaxVoices; i++)
            audio.PlayFlat(Step, i == 7 ? -900 : -500);
        audio.PlayFlat(Step, -1000);
        Assert.Contains(Playing(), static voice => voice.Volume < 0.36f);
        audio.PlayFlat(Step, -200);
        Assert.DoesNotContain(Playing(), static voice => voice.Volume < 0.36f);
        Assert.Equal(ZyrAudio.MaxVoices, audio.PlayingVoices);
    }

    [Fact]
    public void LoopsWaitForTheirFileAndEndWhenItIsMissing()
    {
        var leaves = audio.StartLoop(Leaves, -1000);
        var nothing = audio.StartLoop(@"prim\snd\env\nothing.wav", -1000);
        Assert.True(leaves != 0 && nothing != 0 && leaves != nothing);
        Until(() => audio.PlayingLoops == 1);
        Until(() => audio.StartLoop(@"prim\snd\env\nothing.wav", -1000) == 0);
        for (var i = 1; i < ZyrAudio.MaxLoops; i++)
            Assert.NotEqual(0, audio.StartLoop(Leaves, -1000));
        Assert.Equal(0, audio.StartLoop(Leaves, -1000));
        audio.StopLoop(leaves);
        Assert.Equal(ZyrAudio.MaxLoops - 1, audio.PlayingLoops);
    }

    [Fact]
    public void MusicFadesIntoTheNextTrackAndRestsInATeleport()
    {
        audio.PlayChannel("maintheme_cut.ogg", MusicChannels.IntroChannel);
        Until(() => Playing().Any());
        var title = Playing().Single();
        Assert.Equal(("maintheme_cut", 0.5f), (title.Clip!.Name, title.Volume));
        audio.PlayMusic("vale.ogg");
        stage.Frames(4);
        Assert.Same(title, Playing().Single());

        audio.StopChannel(MusicChannels.IntroChannel);
        stage.Frames(20);
        Assert.InRange(title.Volume, 0.05f, 0.4f);
        Until(() => Playing().SingleOrDefault()?.Clip!.Name == "vale");

        audio.HoldMusic();
        audio.PlayMusic("hollowbrook.ogg");
        stage.Frames(10);
        Assert.Empty(Playing());
        audio.ReleaseMusic();
        audio.PlayMusic("hollowbrook.ogg");
        Until(() => Playing().SingleOrDefault()?.Clip!.Name == "hollowbrook");
    }

    [Fact]
    public void DamagedFilesAreToldOnceAndTheNextOnesPlay()
    {
        ModelStage.Write(@"prim\snd\env\damaged.wav", new byte[100]);
        File.WriteAllBytes(Path.Combine(ClientFiles.Root, "Music", "damaged.ogg"), new byte[100]);
        ClientFiles.Files.Refresh();
        for (var i = 0; i < 3; i++)
        {
            audio.PlayMusic("damaged.ogg");
            // Other sounds may be loading, and then it is left out.
            Until(() =>
            {
                audio.PlayPath(@"prim\snd\env\damaged.wav");
                return Told("damaged.wav") == 1 && Told("damaged.ogg") == 1;
            });
        }
        audio.PlayMusic("vale.ogg");
        Until(() => Playing().Any());

        int Told(string file) => stage.Warnings.Count(line => line.Contains(file));
    }

    [Fact]
    public void TappedButtonsClick()
    {
        var canvas = new SceneObject("canvas").Add<Button>();
        canvas.Transition = Transition.SpriteSwap;
        Load(@"prim\snd\ui\button_click.wav");
        canvas.Interactable = false;
        canvas.Tap(new());
        Assert.Empty(Playing());
        canvas.Interactable = true;
        canvas.Tap(new());
        Assert.Equal("button_click", Playing().Single().Clip!.Name);
    }

    [Fact]
    public void WhatWearsAndBreaksIsHeard()
    {
        const byte worn = 5, carried = 20;
        foreach (var sound in new[] { "eqdanger", "eqbreak", "revive", "repair", "quest" })
            Load($@"prim\snd\ui\{sound}.wav");
        var router = new PacketRouter();
        var feature = new ZyrSoundFeature();
        feature.Attach(new(), router);
        foreach (var (slot, durability, heard) in new (byte, uint, string?)[]
        {
            (worn, 20, null), (worn, 6, "eqdanger"), (worn, 0, "eqbreak"), (worn, 40, "revive"), (worn, 50, "repair"), (carried, 7, null), (carried, 6, null),
        })
        {
            var change = new Packet(InventoryProtocol.DurabilityChange);
            change.WriteUInt8(slot);
            change.WriteUInt32(durability);
            Assert.Equal(heard, HeardOf(change));
        }

        var reward = new Packet(QuestProtocol.RewardResponse);
        reward.WriteUInt8(1);
        Assert.Equal("quest", HeardOf(reward));
        feature.Detach();

        string? HeardOf(Packet packet)
        {
            packet.Lock();
            router.Notify(packet);
            var names = Playing().Select(static source => source.Clip!.Name).ToList();
            foreach (var source in Playing())
                source.Stop();
            return names.SingleOrDefault();
        }
    }

    IEnumerable<SoundSource> Playing()
    {
        var sources = new List<SoundSource>();
        Scene.Current.Collect(sources);
        return sources.Where(static source => source.IsPlaying);
    }

    /// <summary>Has the file read: the first sound of a slow one comes too late.</summary>
    void Load(string path)
    {
        Until(() =>
        {
            audio.PlayFlat(path, -2000);
            return audio.PlayingVoices > 0;
        });
        foreach (var voice in Playing())
            voice.Stop();
    }

    void Until(Func<bool> holds)
    {
        for (var end = Clock.Real + 60; !holds(); Thread.Sleep(1))
        {
            Assert.True(Clock.Real < end, "It did not come to pass");
            stage.Frames();
        }
    }
}
