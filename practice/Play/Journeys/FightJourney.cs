using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FightJourney : Journey
{
    public override string Name => "fight";
    public override string Shows => "a wolf on the square: blows, numbers, its death and what it leaves";

    public override string Servers => "Wolves=2";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        ZyrEntity? wolf = null;
        await player.Until(() => (wolf = VillageSteps.Near(Names.Objects.Wolf)) != null, "a wolf is in sight");
        await player.Choose(wolf!);
        await player.Picture("chosen");
        await player.Tap(wolf!);
        await player.Until(() => ZyrCombatFeature.InAttackState(VillageSteps.Me.UniqueId), "he strikes");
        await player.Until(() => ZyrFloatingText.ShownCount > 0, "the blow counts");
        await player.Picture("blow");
        await player.Until(() => VillageSteps.Me.Hp < VillageSteps.Me.MaxHp || ZyrCombatFeature.InAttackState(wolf!.UniqueId), "the wolf bites back");
        await player.Picture("bite");
        await player.Until(() => wolf!.Dead, "the wolf falls", 60);
        await player.Picture("falls");
        await player.Pause(1.5);
        await player.Picture("fallen");

        var lies = Things();
        await player.Press(Key.G);
        await player.Until(() => Things() < lies, "he picks up what it left");
        await player.Picture("loot");
    }

    static int Things() => VillageSteps.Everybody().Count(static one => one.Kind == SpawnKind.Item);
}
