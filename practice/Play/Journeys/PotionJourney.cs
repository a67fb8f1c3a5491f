using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PotionJourney : Journey
{
    public override string Name => "potion";
    public override string Shows => "he is bitten by a wolf and drinks by himself, then lets the screen sleep and wakes it";

    public override string Servers => "Wolves=2";

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.T);
        var health = (await player.See("GDR_AUTO_POTION_SLOT_HP")).Owner;
        await player.Tap(AreaOf("CHECKBOX").Center);
        var slider = AreaOf("SLIDERCTRL");
        await player.Tap(slider.Center with { X = slider.Left + slider.Size.X * 0.93f });
        await player.Picture("settings");
        await player.Tap("GDR_AUTO_POTION_OK_BTN");

        var held = Bag.Get(13)!.Stack;
        ZyrEntity? wolf = null;
        await player.Until(() => (wolf = VillageSteps.Near(Names.Objects.Wolf)) != null, "a wolf is in sight");
        await player.Choose(wolf!);
        await player.Tap(wolf!);
        await player.Until(() => Bag.Get(13)!.Stack < held, "he is bitten, and drinks", 40);
        await player.Picture("drinks");
        await player.Until(() => wolf!.Dead, "the wolf falls", 60);

        await player.Tap("Sleep");
        var slide = (await player.See("Slide")).ScreenArea;
        await player.Pause(1.5);
        await player.Picture("asleep");
        await player.Drag(slide.Center with { X = slide.Left + slide.Size.Y / 2 }, slide.Center with { X = slide.Right });
        await player.Miss("Slide");
        await player.Picture("awake");
        await player.Tap("Sleep");
        await player.See("Slide");
        await player.Press(Key.I);
        await player.Miss("Slide");
        await player.Miss("Main popup");

        Area AreaOf(string part) => ((UiRect)health.Find("GDR_AUTOPOTION_SLOT_" + part)!.Transform).ScreenArea;
    }
}
