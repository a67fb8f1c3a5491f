using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Macro;
using ZyrMobile.Stage.Game.SystemMenu;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The bot in a world that answers at once, and notes what it is asked for.</summary>
[Collection("engine")]
public sealed class MacroFeatureTests : IDisposable
{
    const uint Me = 1, Wolf = 10, OtherWolf = 11;
    const float Step = 0.1f;

    // Check boxes of the hunt.
    const int PetToBag = 3, PickUp = 4;

    static readonly SkillTable table = SkillTable.Parse([Skill(5, "SLASH", weapon: 2), Skill(6, "SHOT", weapon: 6), Skill(7, MacroSkills.AutoAttackCode, weapon: 0), Skill(8, "REVIVE", weapon: 0, forDead: true), Skill(9, "BLESS", weapon: 0),
        Skill(4, "GUARD", weapon: 0, shield: true)]);
    static readonly SkillInfo slash = table.Get(5)!, shot = table.Get(6)!, punch = table.Get(7)!, revive = table.Get(8)!, bless = table.Get(9)!, guard = table.Get(4)!;
    static readonly RefObject sword = new() { Id = 100, Type = new(0, 0, 3, 1, 6, 2) },
        potion = new() { Id = 200, Type = new(0, 0, 3, 3, 1, 1) }, mana = new() { Id = 201, Type = new(0, 0, 3, 3, 1, 2) }, wayBack = new() { Id = 202, Type = new(0, 0, 3, 3, 3, 3) },
        bow = new() { Id = 101, Type = new(0, 0, 3, 1, 6, 6) }, shield = new() { Id = 300, Type = new(0, 0, 3, 1, 4, 1) }, wayHome = new() { Id = 203, Type = new(0, 0, 3, 3, 3, 1) };

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly Dictionary<uint, ZyrEntity> here = [];
    readonly List<ZyrEntity> others = [];
    readonly List<string> done = [], lines = [];
    readonly HashSet<SkillInfo> resting = [];
    readonly WorldServices world;
    readonly ZyrCosFeature pets = new();
    readonly ZyrMacroFeature bot;
    readonly MacroSkillSettings skills = new();
    readonly MacroPartyBuffs party = new();
    readonly MacroHuntSettings hunt = new();
    uint target;
    int refusals;
    bool acting, forbidden;

    public MacroFeatureTests()
    {
        world = new()
        {
            ServerConfig = new() { EnableMacroAutoSkills = true, EnableMacroAutoHunt = true, EnableMacroAutoPotion = true, UseIzyrAutoPotion = true, EnableMacroAutoParty = true, EnableMacroAutoScroll = true },
            Me = new() { UniqueId = Me, Skills = { slash.Id, shot.Id, punch.Id, revive.Id, bless.Id, guard.Id } }, Inventory = new(new() { InventorySize = 40 }), Data = new() { Skills = table },
            FindEntity = here.GetValueOrDefault, EntitiesSource = () => others, TargetSource = () => here.GetValueOrDefault(target),
            SystemLineArgbSource = (text, _) => lines.Add(text), MpSource = () => 100, SkillReadySource = skill => !resting.Contains(skill),
            ActionIdleSink = () => !acting, ActionRefusalsSink = () => refusals, ActionRefusedErrorSink = () => 0x3001, SinceActionRefusedSink = () => 0,
            SelectSink = uid =>
            {
                done.Add($"select {uid}");
                target = uid;
                return true;
            },
            UseSkillSink = skill =>
            {
                done.Add(skill.CodeName);
                return true;
            },
            AttackSink = uid =>
            {
                done.Add($"attack {uid}");
                return acting = true;
            },
            TrySendPacket = packet =>
            {
                done.Add(InWords(packet));
                return true;
            },
        };
        world.SendPacket = packet => world.TrySend(packet);
        world.Player = Appear(Me, SpawnKind.Player, 0);
        world.Player.IsMe = true;
        Carry(WeaponSetRules.WeaponSlot, sword);
        router.Failed += (_, failure) => throw new InvalidOperationException("a handler failed", failure);
        hunt.Index[MacroHunt.RowRange] = 8;
        bot = new(() => pets, () => forbidden);
        bot.Attach(world, router);
    }

    public void Dispose()
    {
        bot.Detach();
        stage.Dispose();
    }

    [Fact]
    public void ItFightsOneMonsterAfterTheOther()
    {
        Assert.False(bot.ToggleBot());
        Assert.Equal("[Macro Bot] Macro settings are still loading", lines[^1]);
        var (near, far) = (Appear(Wolf, SpawnKind.Monster, 50), Appear(OtherWolf, SpawnKind.Monster, -90));
        SetUp(slash, punch);
        Assert.True(bot.ToggleBot());
        Assert.Equal("[Macro Bot] Auto Hunt Started Successfully", lines[^1]);

        Live(0.5f);
        Assert.Equal([$"select {Wolf}", "SLASH"], done);
        resting.Add(slash);
        Live(0.5f);
        Assert.Equal($"attack {Wolf}", done[^1]);
        Live(2);
        Assert.Equal(3, done.Count);

        near.Die(fell: false);
        acting = false;
        done.Clear();
        Live(0.5f);
        Assert.Equal([$"select {OtherWolf}", $"attack {OtherWolf}"], done);
        Assert.True(bot.ToggleBot());
        Assert.Equal("[Macro Bot] Auto Hunt Stopped Successfully", lines[^1]);
        (acting, target) = (false, 0);
        done.Clear();
        Live(2);
        Assert.Empty(done);
    }

    [Fact]
    public void ItGoesToAMonsterThatIsTooFarAwayToStayChosen()
    {
        var wolf = Appear(Wolf, SpawnKind.Monster, 430);
        world.WalkSink = to =>
        {
            done.Add($"walks to {to.X:0}");
            return true;
        };
        SetUp(punch);
        bot.ToggleBot();
        Live(0.5f);
        Assert.Equal(["walks to 430"], done);
        wolf.Transform.Position = new(390, 0, 0);
        Live(0.5f);
        Assert.Equal(["walks to 430", $"select {Wolf}", $"attack {Wolf}"], done);
    }

    [Fact]
    public void ItWaitsForTheLootOfWhatItHasSlain()
    {
        var slain = Appear(Wolf, SpawnKind.Monster, 50);
        Appear(OtherWolf, SpawnKind.Monster, -90);
        hunt.Check[PickUp] = true;
        SetUp(punch);
        bot.ToggleBot();
        Live(0.5f);
        done.Clear();
        // The server has called it dead; the blow that killed it still has to be seen.
        (slain.LifeState, acting) = (2, false);
        Live(1.5f);
        slain.Die(fell: false);
        Live(0.5f);
        Assert.Empty(done);
        Live(1);
        Assert.Equal($"select {OtherWolf}", done[0]);
    }

    [Fact]
    public void WhomItCannotSelectOrStrikeItLeaves()
    {
        const uint eventBeast = 12, beastRow = 77;

        world.Data!.Characters = new();
        world.Data.Characters.AddRow($"1\t{beastRow}\tBEAST\t\t\t\t\t0\t1\t1\t2\t1\t5");
        Appear(eventBeast, SpawnKind.Monster, 20).RefObjId = beastRow;
        Appear(Wolf, SpawnKind.Monster, 50);
        Appear(OtherWolf, SpawnKind.Monster, -90);
        world.SelectSink = uid =>
        {
            done.Add($"select {uid}");
            if (uid != Wolf)
                target = uid;
            return true;
        };
        SetUp(punch);
        bot.ToggleBot();
        Live(5);
        Assert.Equal([$"select {Wolf}", $"select {OtherWolf}", $"attack {OtherWolf}"], done.Distinct());
    }

    [Fact]
    public void WhereverHeIsTakenItHunts()
    {
        SetUp(punch);
        bot.ToggleBot();
        world.Player!.Transform.Position = new(5000, 0, 0);
        Appear(Wolf, SpawnKind.Monster, 5050);
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Live(1);
        Assert.Equal($"attack {Wolf}", done[^1]);
    }

    [Fact]
    public void WhoComesToTownIsNotWalkedAboutThere()
    {
        var ways = new List<Vector3>();
        world.WalkSink = to =>
        {
            ways.Add(to);
            return true;
        };
        SetUp(punch);
        bot.ToggleBot();
        Live(1);
        Assert.NotEmpty(ways);
        world.Player!.Transform.Position = new(5000, 0, 0);
        world.Data!.Zones = RegionInfo.Parse("#TOWN\tVale\n0\t0\tALL");
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Live(60);
        Assert.DoesNotContain(ways, static to => to.X > 3000);
    }

    [Fact]
    public void WhomItChoseBeforeABlessingItFightsAfterIt()
    {
        const uint friend = 30;

        Appear(Wolf, SpawnKind.Monster, 50);
        Appear(friend, SpawnKind.Player, 20).Rename("Ada");
        (world.InPartySource, world.PartyMemberSource) = (static () => true, static name => name == "Ada");
        party.Add("Ada");
        party.Entries[0].Skills.Add(bless.Id);
        SetUp(slash);
        // They run out just when the next monster is chosen, and take their time.
        resting.Add(bless);
        var (select, busy) = (world.SelectSink!, 0f);
        world.SelectSink = uid =>
        {
            if (uid == Wolf && !done.Contains("BLESS"))
                resting.Remove(bless);
            return select(uid);
        };
        world.ActionBusySource = () => busy > 0;
        bot.ToggleBot();
        for (var i = 0; i < 80; i++)
        {
            bot.Tick(Step);
            busy -= Step;
            if (done is [.., "BLESS"] && resting.Add(bless))
                busy = 4;
        }
        Assert.Equal([$"select {Wolf}", $"select {friend}", "BLESS", $"select {Wolf}", "SLASH"], done.Take(5));
    }

    [Fact]
    public void ItKeepsStillWhileThePlayerIsLeaving()
    {
        var menu = new ZyrSystemFeature();
        menu.Attach(world, router);
        Appear(Wolf, SpawnKind.Monster, 50);
        SetUp(slash);
        bot.ToggleBot();
        done.Clear();
        Receive(LogoutProtocol.Response, 1, 5, LogoutProtocol.KindRestart);
        Live(1);
        Assert.Empty(done);
        Receive(LogoutProtocol.CancelResponse, 1);
        Live(1);
        Assert.Contains("SLASH", done);
        menu.Detach();
    }

    [Fact]
    public void WhoTalksToSomebodyStaysWithHim()
    {
        var talks = true;
        using var window = world.Hold(HeldBy.Talk, () => talks);
        Appear(Wolf, SpawnKind.Monster, 50);
        SetUp(slash);
        bot.ToggleBot();
        Live(2);
        Assert.Empty(done);
        talks = false;
        Live(1);
        Assert.Contains("SLASH", done);
    }

    [Fact]
    public void WhereBotsAreForbiddenItStopsWithoutAWord()
    {
        SetUp(slash);
        bot.ToggleBot();
        var said = lines.Count;
        forbidden = true;
        Live(Step);
        Assert.False(bot.BotRunning || bot.ToggleBot() || bot.SetSkills(true));
        Assert.Equal(said, lines.Count);
        forbidden = false;
        Assert.True(bot.ToggleBot());
    }

    [Fact]
    public void ASkillThatTheServerRefusesTwiceIsLeft()
    {
        Appear(Wolf, SpawnKind.Monster, 50);
        SetUp(slash, punch);
        bot.ToggleBot();
        Live(0.5f);
        for (var i = 0; i < 2; i++)
        {
            refusals++;
            Live(1.5f);
        }
        Assert.Contains("[Macro Bot] The server refused SLASH (error 0x3001), skipped for 10 seconds", lines);
        Assert.Equal($"attack {Wolf}", done[^1]);
    }

    [Fact]
    public void ASkillThatTheServerOnlyEndsIsLeft()
    {
        Appear(Wolf, SpawnKind.Monster, 50);
        SetUp(slash, punch);
        bot.ToggleBot();
        // On a real line the answer comes a moment later, when the next cast is nearly due.
        for (var (heard, i) = (0, 0); i < 80; i++)
        {
            var sent = done.Count(static each => each == "SLASH");
            bot.Tick(Step);
            if (sent > heard)
                Receive(CombatProtocol.ActionAnswer, 2, 0);
            heard = sent;
        }
        Assert.Contains("[Macro Bot] The server refused SLASH. Remove it from the macro.", lines);
        Assert.Contains($"attack {Wolf}", done);
    }

    [Fact]
    public void AMonsterThatMayNotBeStruckIsLeft()
    {
        Appear(Wolf, SpawnKind.Monster, 50);
        Appear(OtherWolf, SpawnKind.Monster, -90);
        SetUp(punch);
        var sinceRefused = 10f;
        world.SinceActionRefusedSink = () => sinceRefused;
        world.AttackSink = uid =>
        {
            done.Add($"attack {uid}");
            sinceRefused = 0;
            return true;
        };
        bot.ToggleBot();
        for (var i = 0; i < 600; i++)
        {
            // That it bites doesn't help him.
            world.RaiseAttackedMe(Wolf);
            bot.Tick(Step);
            sinceRefused += Step;
        }
        Assert.Contains($"attack {OtherWolf}", done);
        // Where nobody may be struck, he doesn't go on asking each second.
        Assert.InRange(done.Count, 10, 30);
    }

    [Fact]
    public void WhoCannotFightIsNotToldSoWithEveryStep()
    {
        Appear(Wolf, SpawnKind.Monster, 50);
        SetUp(slash);
        world.UseSkillSink = _ =>
        {
            done.Add("refused");
            return false;
        };
        ZyrBodyLook.Add(world.Player!).State = 2;
        bot.ToggleBot();
        Live(4);
        Assert.DoesNotContain("refused", done);

        ZyrBodyLook.Of(world.Player)!.State = 0;
        world.Player!.RidingOn = Appear(OtherWolf, SpawnKind.Cos, 0);
        Live(4);
        Assert.Single(done, "refused");
    }

    [Fact]
    public void ABlessingWaitsUntilThePlayerCanCast()
    {
        var busy = true;
        using var window = world.Hold(Holds.Actions, () => busy);
        world.UseSkillSink = skill =>
        {
            done.Add(skill.CodeName);
            return !busy && world.Player!.RidingOn == null;
        };
        skills.Buff.AddToFirstFree(bless.Id, out _);
        SetUp(slash);
        bot.ToggleBot();
        Live(5);
        Assert.Empty(done);

        busy = false;
        world.Player!.RidingOn = Appear(OtherWolf, SpawnKind.Cos, 0);
        Live(5);
        world.Player.RidingOn = null;
        Appear(Wolf, SpawnKind.Monster, 50);
        done.Clear();
        Live(1);
        Assert.Contains("BLESS", done);
        Assert.DoesNotContain(lines, static line => line.Contains("did not work"));
    }

    [Fact]
    public void NoSkillIsBlamedForWhatInterruptedIt()
    {
        skills.Buff.AddToFirstFree(bless.Id, out _);
        SetUp(slash);
        bot.ToggleBot();
        bool walks = false, leaves = false;
        world.AutoPathBusySource = () => walks;
        using var window = world.Hold(Holds.Actions, () => leaves);
        foreach (var interrupt in (Action<bool>[])[on => world.Player!.LifeState = (byte)(on ? 2 : 1), on => walks = on, on => leaves = on])
        {
            Live(0.5f);
            Assert.Contains("BLESS", done);
            Receive(CombatProtocol.ActionAnswer, 2, 0);
            interrupt(true);
            Live(4);
            interrupt(false);
            done.Clear();
            Live(0.5f);
            Assert.Contains("BLESS", done);
        }
        Assert.DoesNotContain(lines, static line => line.Contains("BLESS"));
    }

    [Fact]
    public void WhoIsRevivedWhereHeFellFightsOn()
    {
        hunt.Index[MacroHunt.RowResurrect] = MacroHunt.ResurrectInTown;
        Appear(Wolf, SpawnKind.Monster, 50);
        SetUp(punch);
        bot.ToggleBot();
        world.Player!.LifeState = 2;
        Live(5.5f);
        world.Player.LifeState = 1;
        Live(11);
        Assert.Equal($"attack {Wolf}", done[^1]);
    }

    [Fact]
    public void AWeaponThatSuitsNoSkillDoesNotKeepItFromFighting()
    {
        Appear(Wolf, SpawnKind.Monster, 50);
        skills.Attack.WeaponId = sword.Id;
        SetUp(shot, punch);
        bot.ToggleBot();
        Live(3);
        Assert.Contains($"attack {Wolf}", done);
    }

    [Fact]
    public void AShieldIsPutOnWhateverTheOtherHandHolds()
    {
        skills.Attack.ShieldId = 300;
        Carry(20, shield);
        SetUp(slash);
        bot.ToggleBot();
        Live(1);
        Assert.Contains("puts 20 into 7", done);
        Assert.DoesNotContain("[Macro Bot] Cannot find the weapon.", lines);
    }

    [Fact]
    public void AWeaponThatLeftForAShieldIsTakenUpAgain()
    {
        Appear(Wolf, SpawnKind.Monster, 50);
        Carry(20, shield);
        skills.Buff.AddToFirstFree(guard.Id, out _);
        SetUp(slash);
        bot.ToggleBot();
        Live(0.5f);
        Assert.Equal(["puts 20 into 7"], done);

        // The sword needs both hands, so the server puts it away.
        var slots = world.Inventory!.Slots;
        (slots[WeaponSetRules.SecondSlot], slots[20]) = (slots[20], slots[WeaponSetRules.WeaponSlot]);
        slots.Remove(WeaponSetRules.WeaponSlot);
        Live(1.5f);
        Assert.Contains("GUARD", done);
        resting.Add(guard);
        Live(1.5f);
        Assert.Equal("puts 20 into 6", done[^1]);
        (slots[WeaponSetRules.WeaponSlot], slots[20]) = (slots[20], slots[WeaponSetRules.SecondSlot]);
        slots.Remove(WeaponSetRules.SecondSlot);
        Live(1.5f);
        Assert.Equal("SLASH", done[^1]);
    }

    [Fact]
    public void ABowThatIsHeldForABuffNeedsNoArrows()
    {
        Appear(Wolf, SpawnKind.Monster, 50);
        Carry(20, bow);
        skills.Buff.AddToFirstFree(shot.Id, out _);
        SetUp(slash);
        bot.ToggleBot();
        Live(0.5f);
        Assert.Equal(["puts 20 into 6"], done);
        Carry(WeaponSetRules.WeaponSlot, bow);
        Carry(20, sword);
        Live(3);
        Assert.Contains("SHOT", done);
        Assert.True(bot.BotRunning);
        Assert.DoesNotContain("[Macro Bot] No arrows left", lines);
    }

    [Fact]
    public void WhereABagIsTooFullToChangeWeaponsItFightsOn()
    {
        Appear(Wolf, SpawnKind.Monster, 50);
        Carry(20, shield);
        skills.Buff.AddToFirstFree(guard.Id, out _);
        skills.Buff.ShieldId = shield.Id;
        SetUp(punch);
        bot.ToggleBot();
        Live(30);
        Assert.Equal(3, done.Count(static each => each == "puts 20 into 7"));
        Assert.Contains($"attack {Wolf}", done);
    }

    [Fact]
    public void OfTwoEqualWeaponsItTakesTheBetterOne()
    {
        Carry(WeaponSetRules.WeaponSlot, bow);
        Carry(20, sword);
        Carry(21, sword).Plus = 7;
        Carry(22, sword);
        skills.Attack.WeaponId = sword.Id;
        SetUp(slash);
        bot.ToggleBot();
        Live(0.5f);
        Assert.Equal(["puts 21 into 6"], done);
    }

    [Fact]
    public void TheHuntEndsWhenAScrollHasTakenHimHome()
    {
        var drinks = true;
        Carry(WeaponSetRules.WeaponSlot, bow);
        Carry(15, wayHome);
        Appear(Wolf, SpawnKind.Monster, 50);
        SetUp(shot);
        var send = world.TrySendPacket!;
        world.TrySendPacket = packet => !drinks && send(packet);
        bot.ToggleBot();
        Live(3);
        Assert.Contains("[Macro Bot] No arrows left", lines);
        drinks = false;
        Live(2);
        Assert.Equal("uses 15", done[^1]);
        // The server says no.
        Live(10);
        Assert.Equal("SHOT", done[^1]);
        Live(50);
        Assert.Equal(2, done.Count(static each => each == "uses 15"));

        world.Data!.Zones = RegionInfo.Parse("#TOWN\tVale\n0\t0\tALL");
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Assert.False(bot.BotRunning);
        // There he reads no other one.
        done.Clear();
        bot.ToggleBot();
        Live(3);
        Assert.False(bot.BotRunning || done.Contains("uses 15"));
    }

    [Fact]
    public void HammersAreKeptFromWhatIsWholeOrCantBeRepaired()
    {
        var files = Directory.CreateTempSubdirectory("kestrava-hammers");
        var tables = files.CreateSubdirectory("Media/" + RefObjectTable.TextDataDir.Replace('\\', '/'));
        File.WriteAllText(Path.Combine(tables.FullName, "magicoption.txt"), "1\t1\tMATTR_NOT_REPARABLE\t-\t0\t0\t0", System.Text.Encoding.Unicode);
        var usual = ClientFiles.Root;
        try
        {
            ClientFiles.Root = files.FullName;
            var stats = new ItemStatRange[ItemInfoRows.StatCount];
            var worn = Carry(WeaponSetRules.WeaponSlot, new() { Id = 102, Type = sword.Type, Item = new() { Stats = stats } });
            worn.Durability = 3;
            Carry(15, new() { Id = 204, Type = new(0, 0, 3, 3, 13, 7) });
            Carry(16, wayHome);
            SetUp();
            bot.ToggleBot();
            foreach (var (most, options, next) in new (int, MagParam[], string[])[] { (3, [], []), (50, [], ["uses 15"]), (50, [new(1, 1)], ["uses 16"]) })
            {
                stats[(int)ItemStat.Durability] = new(most, most, 0);
                worn.MagParams.AddRange(options);
                done.Clear();
                Live(20);
                Assert.Equal(next, done.Distinct());
            }
        }
        finally
        {
            ClientFiles.Root = usual;
            files.Delete(recursive: true);
        }
    }

    [Fact]
    public void WhoWasTakenToTownReadsNothingUntilHeWalks()
    {
        const uint luck = 500;

        var cells = Enumerable.Repeat("0", ItemInfoRows.FirstDesc + 8).ToArray();
        (cells[0], cells[1], cells[2], cells[9], cells[10], cells[11], cells[12]) = ("1", $"{luck}", "LUCK", "3", "3", "13", "14");
        world.Data!.Items = new();
        world.Data.Items.AddRow(string.Join('\t', cells));
        Carry(15, world.Data.Items.Get(luck)!).Ref!.Item!.Desc2 = "[UIU:LUCK]";
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Send(MacroConfigType.AutoScroll, $$"""{"0":{{luck}}}""");
        SetUp(punch);
        bot.ToggleBot();
        world.Data.Zones = RegionInfo.Parse("#TOWN\tVale\n0\t0\tALL");
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Live(60);
        Assert.Empty(done);
        world.RaiseMoveSent();
        Live(2);
        Assert.Equal(["uses 15"], done);
    }

    [Fact]
    public void ArrowsAreNoShield()
    {
        Appear(Wolf, SpawnKind.Monster, 50);
        Carry(WeaponSetRules.SecondSlot, new() { Id = 301, Type = new(0, 0, 3, 3, 4, 1) });
        skills.Buff.AddToFirstFree(guard.Id, out _);
        SetUp(punch);
        bot.ToggleBot();
        Live(3);
        Assert.Contains($"attack {Wolf}", done);
    }

    [Fact]
    public void WhoDiesComesBackToTheHunt()
    {
        hunt.Index[MacroHunt.RowResurrect] = MacroHunt.ResurrectInTown;
        SetUp(slash);
        (Carry(13, potion).Stack, Carry(14, mana).Stack) = (10, 10);
        Carry(15, wayBack);
        bot.ToggleBot();
        world.Player!.LifeState = 2;
        Live(4.9f);
        Assert.Empty(done);
        Live(0.5f);
        Assert.Equal(["returns to town"], done);

        world.Player.LifeState = 1;
        world.RaiseTeleportStarted();
        Live(20);
        Assert.Single(done);
        world.RaiseTeleported();
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Live(4.8f);
        Assert.Single(done);
        // Whoever buys something there isn't carried off.
        var buys = true;
        using var window = world.Hold(HeldBy.Talk, () => buys);
        Live(10);
        Assert.Single(done);
        buys = false;
        Live(0.5f);
        Assert.Equal("uses 15, to where he died", done[1]);
        Assert.Equal(ZyrMacroFeature.BotMode.Teleporting, bot.Mode);
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Assert.Equal(ZyrMacroFeature.BotMode.Attacking, bot.Mode);

        // With too little to drink he stays in town.
        world.Player.LifeState = 2;
        Live(5.5f);
        world.Inventory!.Get(13)!.Stack = 9;
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Assert.False(bot.BotRunning);
    }

    [Fact]
    public void WhereNoScrollLeadsToThePlaceOfHisChoiceHeGoesBackToWhereHeFell()
    {
        (hunt.Index[MacroHunt.RowResurrect], hunt.Index[MacroHunt.RowReverse]) = (MacroHunt.ResurrectInTown, MacroHunt.ReverseRecall);
        SetUp(slash);
        (Carry(13, potion).Stack, Carry(14, mana).Stack) = (10, 10);
        Carry(15, wayBack);
        bot.ToggleBot();
        world.Player!.LifeState = 2;
        Live(5.5f);
        world.Player.LifeState = 1;
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        done.Clear();
        Live(5.5f);
        Assert.Equal(["uses 15"], done);
        Receive(InventoryProtocol.UseResponse, 2, 0xF5, 0x18);
        Live(5.5f);
        Assert.Equal(["uses 15", "uses 15, to where he died"], done);
        // If that is refused, too, he tries it once a minute.
        Receive(InventoryProtocol.UseResponse, 2, 0xF5, 0x18);
        Live(59);
        Assert.Equal(2, done.Count);
        Live(2);
        Assert.Equal("uses 15, to where he died", done[2]);
    }

    [Fact]
    public void NoPotionWaitsForWhatIsOverOrForAnother()
    {
        const byte better = 14;

        world.VitalsSink = (out uint hp, out uint maxHp, out uint mp, out uint maxMp) => (hp, maxHp, mp, maxMp) = (1, 1000, 1, 1);
        Carry(13, potion).Stack = 50;
        SetUp();

        // The line is silent for a while; then the server takes the first request and refuses the others.
        Live(25);
        Assert.InRange(done.Count, 3, 10);
        Receive(InventoryProtocol.UseResponse, 1, 13, 49, 0, 0, 0);
        Receive(InventoryProtocol.UseResponse, 2, 0x5B, 0x18);
        Drinks("uses 13");

        // It refuses this one for good, but not the one that the player puts in its place.
        for (var i = 0; i < 5; i++)
            Refuse();
        world.Inventory!.Slots.Remove(13);
        Carry(better, new() { Id = 204, Type = potion.Type }).Stack = 50;
        Drinks($"uses {better}");

        // What was refused in one place is tried in the next, whether or not it hunts.
        for (var i = 0; i < 5; i++)
            Refuse();
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Drinks($"uses {better}");

        void Refuse()
        {
            done.Clear();
            for (var i = 0; i < 400 && done.Count == 0; i++)
                bot.Tick(Step);
            Receive(InventoryProtocol.UseResponse, 2, 0x6C, 0x18);
        }

        void Drinks(string what)
        {
            done.Clear();
            Live(1.5f);
            Assert.Equal(what, done.FirstOrDefault());
        }
    }

    [Fact]
    public void AnOfferedLifeIsTakenAndNotAskedForAgain()
    {
        hunt.Index[MacroHunt.RowResurrect] = MacroHunt.ResurrectWait;
        world.HudRoot = stage.Canvas;
        var offers = new ZyrResurrectFeature();
        offers.Attach(world, router);
        SetUp(slash);
        bot.ToggleBot();
        world.Player!.Die(fell: false);
        var screen = stage.Canvas.Owner.Children.Count;

        Receive(SimpleQuestionProtocol.Opcode, ResurrectProtocol.QuestionMutation, 9, 0, 0, 0);
        Assert.Equal(["says yes"], done);
        Assert.Equal(screen + 1, stage.Canvas.Owner.Children.Count);
        world.Player.Revive();
        ZyrQuestionBoxes.CloseAll();
        stage.Wait((float)ClickGuard.Seconds + 0.1f);
        Assert.Equal(screen, stage.Canvas.Owner.Children.Count);
        offers.Detach();
    }

    [Fact]
    public void ADeadFriendIsRevivedBeforeTheFightGoesOn()
    {
        const uint friend = 30;

        var (wolf, ada) = (Appear(Wolf, SpawnKind.Monster, 50), Appear(friend, SpawnKind.Player, 20));
        ada.Rename("Ada");
        (world.InPartySource, world.PartyMemberSource) = (static () => true, static name => name == "Ada");
        party.Add("Ada");
        party.Entries[0].Skills.Add(revive.Id);
        SetUp(slash);
        bot.ToggleBot();
        Live(0.5f);
        resting.Add(slash);
        done.Clear();

        ada.Die(fell: false);
        Live(0.5f);
        Assert.Equal([$"select {friend}", "REVIVE"], done);
        Assert.Contains("[Macro Bot] A party member is dead, reviving", lines);
        ada.Revive();
        resting.Add(revive);
        Live(0.5f);
        Assert.Equal($"select {Wolf}", done[^1]);
        Assert.False(wolf.Dead);
    }

    [Fact]
    public void SomebodyStrongIsFoughtWithABlessing()
    {
        Appear(Wolf, SpawnKind.Monster, 50).Rarity = MonsterRarity.Giant;
        skills.Buff.AddToFirstFree(bless.Id, out _);
        resting.Add(bless);
        SetUp(slash);
        bot.ToggleBot();
        Live(0.5f);
        Assert.Equal([$"select {Wolf}", "SLASH"], done);

        // It is cast on whoever is selected.
        done.Clear();
        resting.Remove(bless);
        resting.Add(slash);
        Live(1.5f);
        Assert.Equal([$"select {Me}", "BLESS", $"select {Wolf}"], done.Take(3));
    }

    [Fact]
    public void WhatAFullPetHasFetchedGoesIntoTheBag()
    {
        hunt.Check[PetToBag] = true;
        SetUp(slash);
        bot.ToggleBot();
        var pet = new CosInfo { UniqueId = 9, Kind = CosKind.PickPet, InventorySize = 2, Items = { [0] = new() } };
        pets.Roster.Add(pet);
        Receive(CosProtocol.CommandResponse, 1, CosProtocol.PickupCommand, 9, 0, 0, 0);
        Live(2);
        Assert.Empty(done);
        pet.Items[1] = new();
        Receive(CosProtocol.CommandResponse, 1, CosProtocol.PickupCommand, 9, 0, 0, 0);
        Live(0.5f);
        Assert.Equal(["takes 1 of pet 9 into 13"], done);
        pet.Items.Remove(1);
        Live(1);
        Assert.Equal("takes 0 of pet 9 into 13", done[^1]);
        pet.Items.Clear();
        Live(2);
        Assert.Equal(2, done.Count);
    }

    [Fact]
    public void WhatRanGoesOnAfterALostConnection()
    {
        SetUp(slash);
        bot.SetSkills(true);
        bot.Detach();
        var ran = ZyrMacroFeature.TakeLastRunning();
        Assert.Equal((new MacroResume(true, false), default), (ran, ZyrMacroFeature.TakeLastRunning()));

        // The line breaks again, once before the world is there and once before the settings are.
        ZyrMacroFeature.PendingResume = ran;
        Assert.Equal(ran, ZyrMacroFeature.TakeLastRunning());
        var next = new ZyrMacroFeature();
        ZyrMacroFeature.PendingResume = ran;
        next.Attach(world, router);
        next.Detach();
        Assert.Equal(ran, ZyrMacroFeature.TakeLastRunning());

        ZyrMacroFeature.PendingResume = ran;
        next.Attach(world, router);
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Assert.False(next.BotRunning);
        Receive(MacroConfigProtocol.Reply, MacroConfigProtocol.Marker, MacroConfigProtocol.ActionDone);
        Assert.Equal((true, false, default), (next.SkillsOn, next.HuntOn, ZyrMacroFeature.PendingResume));
        next.Detach();
        Assert.Null(ZyrMacroFeature.Current);
    }

    [Fact]
    public void AfterALostConnectionItStillKnowsItsWeaponAndTheWayBack()
    {
        (hunt.Index[MacroHunt.RowResurrect], hunt.Index[MacroHunt.RowReverse]) = (MacroHunt.ResurrectInTown, MacroHunt.ReverseDeath);
        (Carry(13, potion).Stack, Carry(14, mana).Stack) = (10, 10);
        Carry(15, wayBack);
        Carry(20, shield);
        skills.Buff.AddToFirstFree(guard.Id, out _);
        SetUp(slash);
        bot.ToggleBot();
        Live(0.5f);
        // The sword needs both hands, so the server puts it away; then the line breaks.
        var slots = world.Inventory!.Slots;
        (slots[WeaponSetRules.SecondSlot], slots[20]) = (slots[20], slots[WeaponSetRules.WeaponSlot]);
        slots.Remove(WeaponSetRules.WeaponSlot);
        resting.Add(guard);
        var next = LoseLine(bot);
        Live(next, 1);
        Assert.Equal(["puts 20 into 6"], done);

        // The same in town, after he has died.
        world.Player!.LifeState = 2;
        Live(next, 5.5f);
        world.Player.LifeState = 1;
        world.Data!.Zones = RegionInfo.Parse("#TOWN\tVale\n0\t0\tALL");
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        next = LoseLine(next);
        Live(next, 5.5f);
        Assert.Equal(["uses 15, to where he died"], done);
        next.Detach();

        ZyrMacroFeature LoseLine(ZyrMacroFeature before)
        {
            before.Detach();
            ZyrMacroFeature.PendingResume = ZyrMacroFeature.TakeLastRunning();
            var next = new ZyrMacroFeature();
            next.Attach(world, router);
            SetUp();
            return next;
        }
    }

    [Fact]
    public void ItRunsForDaysWithoutGrowing()
    {
        // At 240 frames a second, a clock of few digits would stand still by now.
        for (var i = 0; i < 400_000; i++)
            bot.Tick(1);
        for (var uid = 20u; uid < 60; uid++)
            Appear(uid, SpawnKind.Monster, uid * 5);
        hunt.Check[PickUp] = true;
        hunt.Priority = MacroHunt.PriorityAttackers;
        Carry(13, potion);
        SetUp(slash, punch);
        bot.ToggleBot();
        resting.Add(slash);
        for (var i = 0; i < 500; i++)
            bot.Tick(1 / 240f);
        Assert.Equal(["select 20", "attack 20"], done);

        // First a fight that goes on, since the wolf bites back; then nobody is left.
        for (var round = 0; round < 2; round++)
        {
            LiveOn(200);
            var before = GC.GetAllocatedBytesForCurrentThread();
            LiveOn(5000);
            Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
            others.Clear();
            (target, acting) = (0, false);
        }

        void LiveOn(int steps)
        {
            for (var i = 0; i < steps; i++)
            {
                world.RaiseAttackedMe(20);
                world.MyCastsBegun++;
                bot.Tick(0.05f);
            }
        }
    }

    /// <summary>What the bot asks the server for. Numbers are places in the bag.</summary>
    static string InWords(Packet request)
    {
        const byte pets = 26;

        var body = request.GetBytes();
        return (request.Opcode, body) switch
        {
            (0x7034, [0, var from, var to, 0, 0]) => $"puts {from} into {to}",
            (0x7034, [pets, .. var pet, var from, var to]) => $"takes {from} of pet {BitConverter.ToUInt32(pet)} into {to}",
            (0x704C, [var place, _, _, MacroHunt.ReverseModeDeath]) => $"uses {place}, to where he died",
            (0x704C, [var place, ..]) => $"uses {place}",
            (0x3053, [1]) => "returns to town",
            (0x3080, [1, 1]) => "says yes",
            _ => $"{request.Opcode:X4} {Convert.ToHexString(body)}",
        };
    }

    void SetUp(params SkillInfo[] attacks)
    {
        foreach (var skill in attacks)
            skills.Attack.AddToFirstFree(skill.Id, out _);
        Receive(ItemReuseDelays.SavedDelays, 0, 0);
        Send(MacroConfigType.Skill, skills.ToJson());
        Send(MacroConfigType.PartyBuff, party.ToJson());
        Send(MacroConfigType.Hunt, hunt.ToJson());
        Send(MacroConfigType.Potion, """{"autoDetect":1}""");
        Receive(MacroConfigProtocol.Reply, MacroConfigProtocol.Marker, MacroConfigProtocol.ActionDone);
        done.Clear();
    }

    void Send(MacroConfigType type, string json) =>
        Receive(MacroConfigProtocol.Reply, [MacroConfigProtocol.Marker, MacroConfigProtocol.ActionConfig, (byte)type, (byte)json.Length, (byte)(json.Length >> 8), .. System.Text.Encoding.ASCII.GetBytes(json)]);

    void Live(float seconds) => Live(bot, seconds);

    static void Live(ZyrMacroFeature bot, float seconds)
    {
        for (var i = 0; i < seconds / Step; i++)
            bot.Tick(Step);
    }

    /// <summary>A row of the game's table, for an attack.</summary>
    static string Skill(uint id, string code, int weapon, bool forDead = false, bool shield = false)
    {
        var cells = Enumerable.Repeat("0", 71).ToArray();
        (cells[0], cells[1], cells[3], cells[22], cells[23], cells[50]) = ("1", $"{id}", code, "1", "1", $"{weapon}");
        cells[33] = forDead ? "1" : "0";
        if (shield)
            (cells[68], cells[69], cells[70]) = ($"{SkillParams.Code("reqi")}", "4", "1");
        return string.Join('\t', cells);
    }

    ZyrItem Carry(byte slot, RefObject row) => world.Inventory!.Slots[slot] = new() { Ref = row, RefItemId = row.Id, Durability = 50 };

    void Receive(ushort opcode, params byte[] body)
    {
        var packet = new Packet(opcode, false, false, body);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }

    ZyrEntity Appear(uint uid, SpawnKind kind, float x)
    {
        var entity = new SceneObject("somebody").Add<ZyrEntity>();
        entity.Init(uid, kind, "Somebody", null, null);
        entity.Transform.Position = new(x, 0, 0);
        here[uid] = entity;
        if (uid != Me)
            others.Add(entity);
        return entity;
    }
}
