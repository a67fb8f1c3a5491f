using ZyrMobile.Engine.Drawing;
using ZyrMobile.Net;
using ZyrMobile.Practice.Land;
using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class WalkJourney : Journey
{
    /// <summary>Inside the eastern house, beside its door; the wall towards the square stands before it.</summary>
    static readonly Vector3 parlour = new(1200, 0, 1034);
    const float Wall = 1140;

    /// <summary>Half of the bridge, over the deepest part of the gully.</summary>
    const float OverGully = 30;

    public override string Name => "walk";
    public override string Shows => "through the village by tap and by keys, against a house, along its wall and over the bridge";

    // Nobody's line is as short as that between two programs of one machine.
    public override string Servers => "Delay=120, Jitter=60";

    public override async Task Go(Player player)
    {
        await player.ToVillage();

        var window = player.Host.Window;
        var begin = Me;
        await player.Tap(new Vector2(window.Width * 0.6f, window.Height * 0.3f));
        await player.Until(() => Vector3.Distance(begin, Me) > 5, "a tap on the ground walks there");
        await player.Pause(2);
        await player.Picture("tapped");

        using (var keys = new Steering(player))
        {
            await keys.Walk(parlour, () => Stands(keys), "a house stops him");
            if (Me.X is < Wall - 15 or > Wall)
                throw new InvalidOperationException($"He stands at {Me:0}, not before the house");
            await player.Picture("house");

            begin = Me;
            await keys.Walk(begin + new Vector3(0, 0, 300), () => Me.Z > begin.Z + 20, "and he walks along its wall");
            await player.Picture("wall");

            await keys.Walk(new(Vale.BridgeAt.X, 0, 1060), static () => Math.Abs(Me.X - Vale.BridgeAt.X) < 8, "back on the road");
            await keys.Walk(Vale.BridgeAt, static () => Math.Abs(Me.Z - Vale.BridgeAt.Z) < OverGully, "he comes to the bridge", 60);
            if (Me.Y < new Vale().Height(Me.X, Me.Z) + OverGully / 2)
                throw new InvalidOperationException($"He is in the gully at {Me:0}, not on the bridge");
            await player.Picture("bridge");
            await keys.Walk(Vale.BridgeAt + new Vector3(0, 0, 300), static () => Me.Z > Vale.BridgeAt.Z + 120, "and over it");
        }
        await player.Pause(1.5);
        begin = Me;
        await player.Pause(0.5);
        await player.Until(() => Vector3.Distance(begin, Me) < 1, "he stands when they are let go");
        await player.Picture("stands");

        // A view that stays behind him lets him come back all the same.
        await player.Press(Key.F9);
        await player.Pause(1.5);
        begin = Me;
        window.Script.Key(Key.Down, down: true);
        await player.Until(() => Vector3.Distance(begin, Me) > 60, "he walks towards the camera");
        await player.Picture("back");
        window.Script.Key(Key.Down, down: false);
    }

    // Keys are held, and yet for a second he has hardly moved.
    static bool Stands(Steering keys) => keys.HeldFor > 2 && Vector3.Distance(keys.Before, Me) < 2;

    /// <summary>Holds the arrow keys that lead somewhere, as the camera looks now.</summary>
    sealed class Steering(Player player) : IDisposable
    {
        const float Share = 0.38f; // of the way, from which on a key takes part: an eighth of a turn for each
        const double Look = 1;

        readonly HashSet<Key> held = [];
        double began, looked;

        /// <summary>Seconds since the last way began.</summary>
        public double HeldFor => Clock.Real - began;

        /// <summary>Where he was a second ago.</summary>
        public Vector3 Before { get; private set; }

        public async Task Walk(Vector3 goal, Func<bool> there, string what, double seconds = Player.Patience)
        {
            (began, looked, Before) = (Clock.Real, Clock.Real, Me);
            var last = Me;
            await player.Until(() =>
            {
                if (there())
                    return true;
                if (Clock.Real - looked > Look)
                    (Before, last, looked) = (last, Me, Clock.Real);
                Hold(Way.Flat(goal - Me));
                return false;
            }, what, seconds);
            Dispose();
        }

        public void Dispose() => Hold(default);

        void Hold(Vector3 way)
        {
            var ahead = Way.Flat(Cameras.Main!.Transform.Forward);
            var (up, right) = (Vector3.Dot(way, ahead), Vector3.Dot(way, new(ahead.Z, 0, -ahead.X)));
            foreach (var (key, share) in new[] { (Key.Up, up), (Key.Down, -up), (Key.Right, right), (Key.Left, -right) })
                if (share > Share ? held.Add(key) : held.Remove(key))
                    player.Host.Window.Script.Key(key, held.Contains(key));
        }
    }
}
