/*
 * Follows the steps and blows of a model's animations until they can be heard: the events become
 * tracks in a sound bank, each track's handle must be in the effect table that is written out, and
 * the table's wave files must be loud enough.
 */
using ZyrMobile.Practice;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Sounds;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class MotionSoundTests
{
    [Fact]
    public void StepsAndBlowsCallForSoundsThatExist()
    {
        var model = new BsrResource { Animations = { "walk.ban", "cut.ban" } };
        model.AnimationGroups.Add(new("sword")
        {
            Entries =
            {
                new(Names.Motions.Walk, 0, [new(700, Motion.Step, 0, 0), new(200, Motion.Step, 0, 0)]),
                new(Names.Motions.Attack1, 1, [new(380, Motion.Hit, 0, 0)]),
            },
        });
        var bank = ModSoundBank.Parse(ModelFiles.Bsr(model, WorldSounds.Of(model)));
        // The steps go in as 700 and 200 and must come out in order of time.
        Assert.Equal([200u, 700u], bank.Find((int)Names.Motions.Walk, "sword")!.Tracks.Select(static track => track.TimeMs));
        // The blow lands at 380, so its sound has to start before that, by 180 at most.
        Assert.InRange(Assert.Single(bank.Find((int)Names.Motions.Attack1, "sword")!.Tracks).TimeMs, 200u, 379u);

        var root = Directory.CreateTempSubdirectory("sounds");
        try
        {
            WorldSounds.Write(new(root.FullName));
            using var files = GameFileSystem.Open(root.FullName);
            var table = EffectSound.Parse(ZyrText.Latin1.GetString(files.Read("Media", @"resinfo\effectsound.txt")!));
            Assert.All(bank.Sets.SelectMany(static set => set.Tracks), track => Assert.Contains(table, sound => sound.Handle == track.Handle));
            Assert.All(table, sound => Assert.InRange(WavSound.Parse(files.Read("Data", @"prim\snd\" + sound.File)!).Samples.Max(), 0.2f, 1));
        }
        finally
        {
            root.Delete(recursive: true);
        }
    }
}
