/*
 * Changes options on several pages of the window and checks them where they take effect: in
 * ZyrOptions, in the music and in the mark the server shows. Open brings up the window and Tick
 * hits a box by its text; Go leaves by Confirm to keep a change and by Cancel to take it back. At
 * the end the options are loaded anew and compared with the earlier choices, so the last check
 * depends on the steps before it.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class OptionsJourney : Journey
{
    public override string Name => "options";
    public override string Shows => "the options: tried, taken back, confirmed, and there again after the file was read anew";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await Open(player);
        await player.Picture("picture");
        await player.Tap("Medium");
        await player.Tap("High");
        await Tick(player, "Fixed height");
        await player.Tap("Confirm");
        await player.Until(static () => ZyrOptions.Shadow == OptionSet.ShadowDetail && ZyrOptions.CameraView == OptionSet.CameraQuarterView, "the picture follows");

        // What is only tried is heard at once, and taken back.
        await Open(player);
        await player.Tap("Sound");
        // Kept before the box is ticked, so that Cancel is measured against the volume he had,
        // whatever it was.
        var volume = ZyrAudio.MusicVolume;
        await Tick(player, "Off");
        await player.Until(static () => ZyrAudio.MusicVolume == 0, "the music is off");
        await player.Picture("sound");
        await player.Tap("Cancel");
        await player.Until(() => ZyrAudio.MusicVolume == volume, "the music is back");

        // The key that is being bound does nothing else; what had it before has none.
        await Open(player);
        await player.Tap("Keys");
        // The wheel scrolls between two rows as on them.
        UiRect row = await player.See("Party"), above = await player.See("Skills");
        // Halfway between the two centres: with centres at heights 100 and 130 the wheel turns at
        // 115, between the rows.
        var gap = (row.ScreenArea.Center + above.ScreenArea.Center) / 2;
        player.Host.Window.Script.Wheel(gap, -1);
        // The row object stays while its label gets another text, and that shows the scrolling.
        await player.Until(() => row.Owner.Get<Label>()!.Text != "Party", "the list scrolls");
        player.Host.Window.Script.Wheel(gap, 1);
        // The list must be back in place before Skills is tapped below.
        await player.Until(() => row.Owner.Get<Label>()!.Text == "Party", "and back");
        await player.Tap("Skills");
        await player.Picture("waits-for-a-key");
        await player.Press(Key.I);
        await Tick(player, "the view");
        await player.Tap("Apply");
        // Place 2 has the new key and place 1 has 0, which is no key; the first and the later
        // places may hold anything.
        await player.Until(static () => ZyrOptions.Current.Keys is [_, 0, 'I', ..], "the key is bound");
        await player.Tap("Game");
        await Tick(player, "Beginner's mark");
        await player.Picture("beginner");
        await player.Tap("Requests");
        await Tick(player, "Whispers");
        await player.Picture("game");
        await player.Tap("Confirm");
        // Tests one bit only, since the same value may carry others.
        await player.Until(static () => (Scene.Current.First<ZyrWorld>()!.Services.Me!.AutoInvestExp & PlayerMarkByte.Beginner) != 0, "the server shows the mark");

        // Without this the check would see what is in memory and prove nothing about the file.
        ZyrOptions.Load();
        // Whispers must come back as off, because the tick above cleared a box that was set.
        if (ZyrOptions.Current is not { CameraView: OptionSet.CameraQuarterView, Keys: [_, 0, 'I', ..] } || ZyrOptions.Get(OptionSet.GameIndex.Whisper))
            throw new InvalidOperationException("the options did not last");
        await player.Picture("from-above");
        var (camera, slot) = (Scene.Current.First<ZyrCameraRig>()!, await player.See("Item1"));
        var distance = camera.Distance;
        player.Host.Window.Script.Wheel(slot.ScreenArea.Center, -1);
        await player.Until(() => camera.Distance != distance, "the wheel moves the view over the quick slots, too");
    }

    /// <summary>The box stands left of its text.</summary>
    static async Task Tick(Player player, string text)
    {
        // A text that starts at 100 and is 20 high gives 100 - 12 = 88 as the place to tap, level
        // with its middle.
        var shown = (await player.See(text)).ScreenArea;
        await player.Tap(new Vector2(shown.Left - shown.Height * 0.6f, shown.Center.Y));
    }

    /// <summary>
    /// Returns only when the first page is there, so callers can tap a tab at once.
    /// </summary>
    static async Task Open(Player player)
    {
        await player.Press(Key.Escape);
        await player.Tap("Option");
        await player.See("Graphic quality");
    }
}
