using System.Diagnostics;
using System.Globalization;
using System.Runtime.Loader;
using ZyrMobile.Bench;
using ZyrMobile.Engine;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Play;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Game.Lobby;

/// <summary>The runtime calls this in a program that was started with <c>DOTNET_STARTUP_HOOKS</c>, before its own first line.</summary>
static class StartupHook
{
    public static void Initialize()
    {
        // What the program has itself is taken from there, the rest from beside this file.
        var beside = Path.GetDirectoryName(typeof(StartupHook).Assembly.Location)!;
        AssemblyLoadContext.Default.Resolving += (context, name) =>
            Path.Combine(beside, $"{name.Name}.dll") is var file && File.Exists(file) ? context.LoadFromAssemblyPath(file) : null;
        FirstHand.Join();
    }
}

namespace ZyrMobile.Bench
{
    /// <summary>Plays in a released program from the title into the village, and says how long all took.</summary>
    [UpdateOrder(UpdateOrderAttribute.First)]
    sealed class FirstHand : Component
    {
        /// <summary>Environment variable with the moment at which the process was started.</summary>
        public const string Began = "KESTRAVA_FIRST_BEGAN";

        /// <summary>It says this line when the guests may come.</summary>
        public const string Expects = "first hand: expects guests";

        // Seconds.
        const double Stay = 3;

        static readonly long began = long.Parse(Environment.GetEnvironmentVariable(Began)!, CultureInfo.InvariantCulture);

        long lastFrame = began;
        double longest;
        bool seesTitle;

        /// <summary>Waits for the program's first line, which it writes when its window is open.</summary>
        public static void Join() => Log.Written += Begin;

        static void Begin(LogLevel level, string text, Exception? cause)
        {
            Log.Written -= Begin;
            new SceneObject("First hand").Add<FirstHand>();
        }

        protected override void Update()
        {
            var now = Stopwatch.GetTimestamp();
            // Before its first frame a program only opens its window.
            if (lastFrame != began)
                longest = Math.Max(longest, Stopwatch.GetElapsedTime(lastFrame, now).TotalMilliseconds);
            lastFrame = now;
            if (seesTitle || Scene.Current.First<TitleScreen>()?.GatewayTask?.Invoke()?.IsCompletedSuccessfully != true)
                return;
            seesTitle = true;
            Play(Stopwatch.GetElapsedTime(began, now).TotalMilliseconds, longest);
        }

        async void Play(double title, double titleFrame)
        {
            var player = new Player(EngineHost.Current, null);
            try
            {
                await player.ToCharacters();
                await player.TapCharacter(Names.Account.Man);
                longest = 0;
                var start = Stopwatch.GetTimestamp();
                await player.Tap("GDR_BTN_START");
                while (WorldSteps.World is not { IsReady: true } || ZyrLoadingScreen.Current != null)
                    await MainThread.NextFrame();
                var (world, worldFrame) = (Stopwatch.GetElapsedTime(start).TotalMilliseconds, longest);
                longest = 0;
                await player.Pause(Stay);
                var (stayFrame, others) = (longest, WorldSteps.Others());
                longest = 0;
                Console.WriteLine(Expects);
                await player.Until(() => WorldSteps.Others() >= others + First.Guests, "all guests are there");
                await player.Pause(1);
                Console.WriteLine(new FirstTimes(title, titleFrame, world, worldFrame, stayFrame, longest));
            }
            catch (Exception failure)
            {
                Console.WriteLine($"lost: {failure}");
            }
            player.Host.Quit();
        }
    }
}
