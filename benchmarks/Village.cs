/*
 * Builds a village full of people, beasts and things and measures the game's world in it four
 * ways: Entering, TakingUp, Frames and Talking. Each opens a host, brings the player in with
 * Enter, runs frames until Settled holds, and sets its time against a peer that does less; in
 * Talking this is the same crowd in silence. Resident makes the inhabitants from their number
 * alone, and they reach the world as packets through Take. MovingCrowd and its Movers keep them
 * walking. Everything acts on the current scene and the current host, so one measurement has to be
 * over before the next begins.
 */
using System.Diagnostics;
using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Play.Scenes;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Bench;

/// <summary>The village as the game's own world makes it of packets, beside the bare work that it can't do without.</summary>
static class Village
{
    const int Crowd = 300, Packets = 10_000;
    public const uint MyId = 77;
    /// <summary>
    /// The ranges must not meet: residents take 1000 to 1299, things dropped later 5000 to 5099,
    /// and the player has 77.
    /// </summary>
    const uint FirstId = 1000, FirstThing = 5000;
    const float LoadingBudgetMs = 40; // as the world has while its loading picture shows
    const float Reach = 40; // units to each side of where somebody lives

    /// <summary>
    /// The second number is Z, as heights are left to the land.
    /// </summary>
    static readonly Vector2 Square = new(960, 1000);

    /// <summary>
    /// Coming into the village, beside loading what the player sees of its land, and his model, behind the same picture.
    /// Nothing is drawn.
    /// </summary>
    public static void Entering()
    {
        var (ours, peer) = (double.MaxValue, double.MaxValue);
        (Vector3 Place, Quaternion Turn, float Angle, float Far) eye = default;
        // Five turns each, of which the best counts. Ours goes first in each, because it leaves in
        // eye the camera's view that the peer then loads for.
        for (var i = 0; i < 5; i++)
        {
            ours = Math.Min(ours, Load(static data =>
            {
                Enter(data);
                return Settled;
            }, () => eye = (Cameras.Main!.Transform.Position, Cameras.Main.Transform.Rotation, Cameras.Main.FieldOfView, Cameras.Main.Far)));
            peer = Math.Min(peer, Load(data =>
            {
                var land = new LandStage(Names.Regions.Village, LoadingBudgetMs);
                land.Focus.Transform.Position = new(Square.X, 0, Square.Y);
                // What stands on the land is made as far as the camera sees it.
                (land.Camera.Transform.Position, land.Camera.Transform.Rotation, land.Camera.FieldOfView, land.Camera.Far) = eye;
                // What he wears or holds sits in the places below the first bag slot; what is in
                // his bags isn't seen and so isn't built.
                ZyrActors.BuildCharacter(data, Names.Objects.ManEast, Rowan().Belongings.Places.Where(static worn => worn.Key < InventoryProtocol.FirstBagSlot).Select(static worn => worn.Value.Item).ToArray(), []);
                var cover = ZyrLoadingScreen.Show((UiRect)ZyrUi.CreateCanvas("UI").Transform, LoadingScreen.ModeEnterWorld, (ushort)Names.Regions.Village)!;
                // Run asks this before each frame, so the land takes one step a frame. Once it has
                // settled the picture is closed, and no further frame runs.
                return () =>
                {
                    land.Step();
                    if (!land.IsSettled)
                        return false;
                    cover.Close();
                    return true;
                };
            }));
        }
        Console.WriteLine(FormattableString.Invariant($"entering the village, beside loading its land behind a picture: ours {ours:0} ms, peer {peer:0} ms, ratio {ours / peer:0.00}"));
    }

    // With a scene and caches of its own.
    /// <param name="end">Runs when all is there, and doesn't count.</param>
    static double Load(Func<GameData, Func<bool>> begin, Action? end = null)
    {
        using var host = World.Open();
        host.DrawEvery = int.MaxValue;
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var data = GameData.Load(ClientFiles.Files);
        _ = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia); // as the program does while its intro plays
        // The host, the game data and the interface are there by now and don't count; what begin
        // does, and the frames until its condition holds, do.
        var start = Stopwatch.GetTimestamp();
        Run(begin(data));
        var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        // Must run while the host is still open, since the caller reads the scene's camera here.
        end?.Invoke();
        return time;
    }

    /// <summary>What a busy place sends, beside deciphering it and noting what it says.</summary>
    public static void TakingUp()
    {
        using var host = World.Open();
        host.DrawEvery = int.MaxValue;
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var data = GameData.Load(ClientFiles.Files);
        var world = Enter(data);
        Run(Settled);
        var crowd = new MovingCrowd(world);
        // Models still being loaded would put work into the first rounds that has nothing to do
        // with packets.
        Run(() => crowd.IsDressed);

        var (client, server) = Wire.Connect();
        // A fixed seed, so that each run of the program draws the same events.
        var random = new Random(7);
        for (var i = 0; i < Packets; i++)
        {
            var packet = crowd.Event(random.Next(100), random);
            // Copied into an encrypted packet, so that both sides have to decipher what they take.
            server.Send(new(packet.Opcode, encrypted: true, massive: false, packet.GetBytes()));
        }
        // All frames in one piece, sent once and received anew in each round by both sides.
        var stream = server.TransferOutgoing()!.SelectMany(static sent => sent.Frame).ToArray();
        var arrived = new List<Packet>(Packets);
        var plain = new PlainModel(data);
        var (ours, peer) = (double.MaxValue, double.MaxValue);
        for (var i = 0; i < 100; i++) // until the optimised code is in place
        {
            ours = Math.Min(ours, Take(world.Handle));
            peer = Math.Min(peer, Take(plain.Take));
        }
        Console.WriteLine(FormattableString.Invariant(
            $"{Packets:N0} mixed packets taken up by the world, beside noting what they say: ours {ours:0.0} ms, peer {peer:0.0} ms, ratio {ours / peer:0.00}"));

        // Times receiving, deciphering and taking up together, so both sides carry the same share
        // of the first two.
        double Take(Action<Packet> take)
        {
            arrived.Clear();
            var start = Stopwatch.GetTimestamp();
            client.Recv(stream);
            client.TransferIncoming(arrived);
            foreach (var packet in arrived)
                take(packet);
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            // Checked after the clock has been read. Fewer packets would make a round look fast.
            if (arrived.Count != Packets)
                throw new InvalidOperationException("Packets were lost");
            // Not timed: the world gets a few frames to follow up what the packets began, before
            // the next round comes. The peer gets them too, so that the rounds are alike.
            for (var frame = 0; frame < 3; frame++)
                host.Frame(1 / 60f);
            return time;
        }
    }

    /// <summary>300 people, beasts and things who never rest, beside the same ones with their names on the bare land.</summary>
    public static void Frames()
    {
        if (!OwnShare.IsPossible())
            return;
        // Filled while ours is set up and read by the peer, which must show the same bodies from
        // the same view; so the order of the two measurements matters.
        List<(uint Body, uint[] Worn, Vector3 Place, string? Name)> seen = [];
        (Vector3 Place, Quaternion Turn, float Angle, float Far) eye = default;
        var ours = World.Measure($"the village with {Crowd} people, beasts and things, all moving", () =>
        {
            ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
            var world = Enter(GameData.Load(ClientFiles.Files));
            Run(Settled);
            Console.WriteLine($"the village while nothing happens: {StillBytes()} bytes allocated a frame");
            var crowd = new MovingCrowd(world);
            Run(() => crowd.IsDressed);
            seen.AddRange(crowd.Bodies());
            var camera = Cameras.Main!;
            eye = (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView, camera.Far);
            // The setup hands back what is to be done for each frame: here, sending on whoever has
            // arrived.
            return crowd.Step;
        });
        var peer = World.Measure($"the same {seen.Count} with {seen.Count(static one => one.Name != null)} names on the bare land", () =>
        {
            ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
            // Nothing is drawn until the land has settled; drawing is turned on again before the
            // peer's people are made and its frames are measured.
            EngineHost.Current.DrawEvery = int.MaxValue;
            var land = new LandStage(Names.Regions.Village, LoadingBudgetMs);
            land.Focus.Transform.Position = new(Square.X, 0, Square.Y);
            (land.Camera.Transform.Position, land.Camera.Transform.Rotation, land.Camera.FieldOfView, land.Camera.Far) = eye;
            World.Settle(land);
            EngineHost.Current.DrawEvery = 1;
            return new PlainPeople(GameData.Load(ClientFiles.Files), land.Camera, seen).Step;
        });
        Console.WriteLine(FormattableString.Invariant($"a frame's own work in the village: ours {ours:0.00} ms, peer {peer:0.00} ms, ratio {ours / peer:0.00}"));
    }

    /// <summary>50 people around the player who all talk, each a line a second, while he reads along, beside the same people in silence.</summary>
    public static void Talking()
    {
        const int talkers = 50, second = 60, quiet = 8 * second, rounds = 5; // frames; until the last speech has gone from above their heads
        using var host = World.Open();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var world = Enter(GameData.Load(ClientFiles.Files));
        Run(Settled);
        // Of the first 100 residents 33 are beasts or things, which leaves 67 people, and the
        // first 50 of them are taken.
        var people = Enumerable.Range(0, 2 * talkers).Select(Resident).OfType<PracticeCharacter>().Take(talkers).ToArray();
        foreach (var packet in SpawnRecords.Group(people))
            Take(world, packet);
        // Waits until the world knows each of them and their models live, so that no loading falls
        // into the measured frames.
        Run(() => Array.TrueForAll(people, one => world.Find(one.Id) is { } shown && shown.Model.Lives()));
        // A handle that folds the rows may stand in their middle.
        var beside = ((UiRect)Scene.Current.Find("Compact chat")!.Transform).ScreenArea.Min + Vector2.One;
        // Pressed and let go at once: a click that opens the chat, which the next line waits for.
        host.Window.Script.MouseButton(beside, down: true);
        host.Window.Script.MouseButton(beside, down: false);
        Run(static () => Scene.Current.Find("Chat panel") is { IsActive: true });
        World.DropTriangles();

        var pixel = new byte[4];
        var (said, talking, silent) = (0, double.MaxValue, double.MaxValue);
        // In turns, so that a busy machine slows both.
        for (var round = 0; round < rounds; round++)
        {
            // Eight seconds that aren't kept, so that the measured second starts with speeches
            // coming and going evenly. Before silence they let the last ones vanish.
            Frames(quiet, talk: true);
            talking = Math.Min(talking, Frames(second, talk: true));
            Frames(quiet, talk: false);
            silent = Math.Min(silent, Frames(second, talk: false));
        }
        Console.WriteLine(FormattableString.Invariant(
            $"a frame's own work among {talkers} people: talking {talking:0.00} ms, silent {silent:0.00} ms, ratio {talking / silent:0.00}"));

        double Frames(int count, bool talk)
        {
            var time = TimeSpan.Zero;
            for (var frame = 1; frame <= count; frame++)
            {
                GpuTarget.Read(0, 0, 1, 1, pixel); // Waits until all is drawn.
                var start = Stopwatch.GetTimestamp();
                // Spreads 50 lines over 60 frames in whole numbers: frame 1 gets 0 - 0, so none,
                // frame 2 gets 1 - 0, so one, and frame 7 gets 5 - 5, none again. Over a second it
                // comes to exactly 50, one for each talker, as said goes round among them.
                for (var due = frame * talkers / second - (frame - 1) * talkers / second; talk && due > 0; due--)
                    Take(world, Notices.Says(people[said % talkers], $"Have you seen the lake on day {said++}?"));
                host.Frame(1f / second);
                time += Stopwatch.GetElapsedTime(start);
            }
            return time.TotalMilliseconds / count;
        }
    }

    /// <summary>
    /// Gives the bytes that the main loop's thread allocates in a frame of the quiet village, at
    /// best. Other threads don't count.
    /// </summary>
    static long StillBytes()
    {
        // While he waits, the player moves by himself now and then, and each motion is read at its first use.
        const int unseen = 3000, settle = 100, frames = 300, rounds = 8;

        var host = EngineHost.Current;
        host.DrawEvery = int.MaxValue;
        // Fifty seconds of game time without drawing, in which those first uses can happen
        // quickly.
        for (var i = 0; i < unseen; i++)
            host.Frame(1 / 60f);
        host.DrawEvery = 1;
        // Drawing is back, and its own first uses are given time to pass before anything is
        // counted.
        for (var i = 0; i < settle; i++)
            host.Frame(1 / 60f);
        var least = long.MaxValue;
        for (var round = 0; round < rounds; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < frames; i++)
                host.Frame(1 / 60f);
            // The least of all rounds, so that a rare event in one of them doesn't count as the
            // cost of each frame.
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        // Whole bytes, rounded down: under 300 bytes in a round comes out as 0.
        return least / frames;
    }

    /// <summary>
    /// The player himself. Enter sends him into the world, and the peer of Entering dresses its
    /// model from him, so both show the same man.
    /// </summary>
    static PracticeCharacter Rowan() => new(MyId, Names.Account.Man, Names.Objects.ManEast)
    {
        Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman: false), Names.Objects.Sword),
        Walk = new(Square.X, Square.Y),
    };

    /// <summary>
    /// Only begins: the world isn't ready when this returns, so callers go on with Run(Settled)
    /// before they rely on it. If the world ends by itself, the exception stops the measurement.
    /// </summary>
    public static ZyrWorld Enter(GameData data)
    {
        var block = new Packet(WorldProtocol.CharacterData, false, false, CharacterRecords.World(Rowan()));
        block.Lock();
        var world = new SceneObject("World").Add<ZyrWorld>();
        world.Begin(null, data, CharacterDataReader.Read(block, data, Names.Account.Man), (UiRect)ZyrUi.CreateCanvas("UI").Transform,
            static reason => throw new InvalidOperationException($"The world ended: {reason}"));
        return world;
    }

    /// <summary>Runs frames until something holds.</summary>
    public static void Run(Func<bool> holds)
    {
        // Asks before each frame, so nothing runs if it holds already. The limit goes by the real
        // clock, not by the frames' 1/60, so a world that never gets ready ends in an exception.
        for (var end = Clock.Real + 60; !holds(); EngineHost.Current.Frame(1 / 60f))
            if (Clock.Real > end)
                throw new TimeoutException("The village isn't ready");
    }

    /// <summary>
    /// The world may be ready while its picture still covers it, so both are asked.
    /// </summary>
    public static bool Settled() => Scene.Current.First<ZyrWorld>() is { IsReady: true } && ZyrLoadingScreen.Current == null;

    /// <summary>They came by packets, and packets send them on whenever they have arrived.</summary>
    sealed class MovingCrowd
    {
        readonly ZyrWorld world;
        readonly List<Mover> movers = [];

        public MovingCrowd(ZyrWorld world)
        {
            this.world = world;
            var all = Enumerable.Range(0, Crowd).Select(Resident).ToArray();
            foreach (var packet in SpawnRecords.Group(all))
                Take(world, packet);
            // The packets have to be taken first, because each Mover needs the entity that the
            // world made from them. Things that lie on the ground don't walk: 20 of the 300 are
            // left out, and 280 movers remain.
            movers.AddRange(all.Where(static one => one is not Drop).Select(one => new Mover(one, world.Find(one.Id)!)));
        }

        public bool IsDressed => movers.TrueForAll(static one => one.Entity.Model.Lives());

        /// <summary>How they stand there, with the names that show.</summary>
        public IEnumerable<(uint, uint[], Vector3, string?)> Bodies() =>
            movers.Select(static one => (one.Entity.RefObjId, one.Entity.Equipment.ToArray(), one.Entity.Position, one.Entity.Plate?.View == null ? null : one.Entity.DisplayName));

        /// <summary>
        /// Sends on those who stand still, so that in the frames that follow nobody rests for long.
        /// </summary>
        public void Step()
        {
            foreach (var one in movers)
                if (!one.Entity.IsMoving)
                    world.Handle(one.Next());
        }

        /// <summary>Something that happens to one of them: mostly he walks.</summary>
        public Packet Event(int chance, Random random)
        {
            // The chance, 0 to 99, picks the kind: below 60 a walk, then 10 each for a stop and a
            // turn, 5 for a speed, 11 for health, 2 for a thing that goes and 2 for one that
            // appears.
            var who = movers[random.Next(movers.Count)].Who;
            var place = who.Walk.Place;
            if (chance >= 98)
                return SpawnRecords.Single(new Drop(FirstThing + (uint)random.Next(100), new(Names.Objects.Potion)) { Walk = new(Square.X, Square.Y) });
            // The id is drawn at random, so it may name a thing that isn't there; the world has to
            // take such packets as well.
            if (chance >= 96)
                return SpawnRecords.Gone(FirstThing + (uint)random.Next(100));
            if (chance < 60)
                return Mover.WayTo(who, random.Next(-40, 40));
            var packet = new Packet(chance < 70 ? MovementProtocol.StopUpdate : chance < 80 ? MovementProtocol.AngleUpdate : chance < 85 ? MovementProtocol.SpeedUpdate : CombatProtocol.Vitals);
            packet.WriteUInt32(who.Id);
            // What is written here must match the opcode chosen above, field by field, as the
            // reader gets no other hint of the layout.
            switch (packet.Opcode)
            {
                case MovementProtocol.StopUpdate:
                    packet.WriteUInt16(place.Region);
                    packet.WriteSingleArray<float>([place.X, place.Y, place.Z]);
                    packet.WriteUInt16(random.Next(ushort.MaxValue));
                    break;
                case MovementProtocol.AngleUpdate:
                    packet.WriteUInt16(random.Next(ushort.MaxValue));
                    break;
                case MovementProtocol.SpeedUpdate:
                    packet.WriteSingleArray<float>([16, 50]);
                    break;
                default:
                    packet.WriteUInt8Array([1, 0, 1]); // he has so much health left
                    packet.WriteUInt32(random.Next(50, 200));
                    break;
            }
            return packet;
        }
    }

    /// <summary>
    /// The same number gives the same inhabitant each time. Among the 300 there are 20 things, 80
    /// beasts and 200 people.
    /// </summary>
    static Inhabitant Resident(int number)
    {
        // Each next one stands 2.4 radians further round the square and a little further out, so
        // they spread without crowding: number 0 is 20 units from the middle, number 299 about
        // 227.
        var (sin, cos) = MathF.SinCos(number * 2.4f);
        var home = Square + new Vector2(sin, cos) * (20 + 12 * MathF.Sqrt(number));
        var id = FirstId + (uint)number;
        // Must come before the test below: 14, 29 and so on also leave 2 when divided by 3 and
        // would become beasts.
        if (number % 15 == 14)
            return new Drop(id, new(Names.Objects.Potion)) { Walk = new(home.X, home.Y) };
        if (number % 3 == 2)
            return new Creature(id, number % 2 == 0 ? Names.Objects.Wolf : Names.Objects.Boar) { Walk = new(home.X, home.Y), Rarity = 0 };
        var woman = number % 2 == 1;
        return new PracticeCharacter(id, $"Visitor{number}", woman ? Names.Objects.WomanEast : Names.Objects.ManEast)
        {
            Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman), number % 4 < 2 ? Names.Objects.Sword : Names.Objects.Bow),
            Walk = new(home.X, home.Y),
        };
    }

    /// <summary>
    /// For packets just written: they have to be locked before the world can read them.
    /// </summary>
    public static void Take(ZyrWorld world, Packet packet)
    {
        packet.Lock();
        world.Handle(packet);
    }

    /// <summary>Goes to and fro between two points; the packets are made once, so that only their taking up counts.</summary>
    sealed class Mover(Inhabitant who, ZyrEntity entity)
    {
        /// <summary>
        /// One way to each side of his home, both counted from where he lives and not from where he
        /// is, so he doesn't drift off however often they are sent.
        /// </summary>
        readonly Packet[] ways = [WayTo(who, Reach), WayTo(who, -Reach)];
        int next;

        public Inhabitant Who => who;
        public ZyrEntity Entity => entity;

        public Packet Next()
        {
            // Takes turns between the two, beginning with the positive side.
            var way = ways[next++ % ways.Length];
            way.Lock();
            // The world read this packet to its end the last time, so it is wound back before it
            // is handed out again.
            way.SeekRead(0, SeekOrigin.Begin);
            return way;
        }

        public static Packet WayTo(Inhabitant who, float aside)
        {
            var place = who.Walk.Place;
            var packet = new Packet(MovementProtocol.MoveUpdate);
            packet.WriteUInt32(who.Id);
            packet.WriteUInt8(1);
            packet.WriteUInt16(place.Region);
            // Even ids walk along X and odd ones along Z, so the crowd doesn't all move one way:
            // with aside 40, id 1000 goes to X + 40 and id 1001 to Z + 40. Fractions are cut off,
            // as the packet holds whole units.
            packet.WriteInt16Array<short>([(short)(place.X + (who.Id % 2 == 0 ? aside : 0)), (short)place.Y, (short)(place.Z + (who.Id % 2 == 0 ? 0 : aside))]);
            packet.WriteUInt8(0);
            return packet;
        }
    }
}
