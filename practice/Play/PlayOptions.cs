/*
 * Turns the command line into one object that only Read can fill. Read goes through the arguments
 * once with a single index, which its local function Value moves on whenever an option takes a
 * value. Options may come in any order, and where two set the same property the later one wins.
 * Whatever is unknown, incomplete or out of range ends in an ArgumentException whose message is
 * meant for the person who typed it.
 */
using System.Globalization;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Practice.Play;

/// <summary>What the command line asks for.</summary>
public sealed class PlayOptions
{
    /// <summary>
    /// Written by hand beside the switch in Read and the defaults below, so a change to either has
    /// to be repeated here.
    /// </summary>
    public const string Usage = """
        ./play                         the game on the practice world
        ./play --scene NAME [WHAT]     a test scene of the engine, the window kit or the world
        ./play --journey NAME          the game, played by itself
        ./play --visit                 opens every window by itself and presses each control
        ./play --monkey SEED           goes on at random, the same way for the same seed
            --minutes N                so long, in the game's time; 1 without it
            --seed N                   other ways for the journey that strolls
        ./play --serve                 the servers by themselves, for several programs
            --join PORT                play there
            --headless                 without any window or display
            --frames N                 end after N frames
            --shots DIR                keep pictures of what is shown
            --size WxH                 window size, 1280x720 without it
            --scale S                  how finely the world is drawn, 0.65 to 1
            --probe [MS]               log where the time of the frames goes, at once of those that take MS or more,
                                       250 without it; and all packets in a file
            --phone                    as on a phone: the mouse is a finger
            --servers SWITCHES         side roads of the practice servers, after those that a journey takes
            --die-at STEP              kill the program at a step of the journey
            --again                    go on with what the last run left
            --place NAME               a practice folder of that name, for runs that belong together: its characters stay
        """;

    public string? Scene { get; private set; }
    /// <summary>What a scene is to show: a model's or an effect's name.</summary>
    public string What { get; private set; } = "";
    public string? Journey { get; private set; }
    /// <summary>
    /// Set by --seed and by --monkey alike.
    /// </summary>
    public int Seed { get; private set; } = 1;
    public int Minutes { get; private set; } = 1;
    public bool Serve { get; private set; }
    /// <summary>Gateway port of servers that run already.</summary>
    public int? Join { get; private set; }
    public bool Headless { get; private set; }
    public bool Phone { get; private set; }
    public bool Probe { get; private set; }
    /// <summary>
    /// Stays null when --probe comes without a number; the 250 that Usage promises is not filled in
    /// here.
    /// </summary>
    public int? LongFrameMs { get; private set; }
    /// <summary>
    /// 0 means that no --frames was given, since Number accepts nothing below 1.
    /// </summary>
    public int Frames { get; private set; }
    public string? Shots { get; private set; }
    public int Width { get; private set; } = 1280;
    public int Height { get; private set; } = 720;
    /// <summary>
    /// Null without --scale, which leaves the choice to whoever reads it.
    /// </summary>
    public float? Scale { get; private set; }
    public string Servers { get; private set; } = "";
    public string? DieAt { get; private set; }
    public bool Again { get; private set; }
    public string? Place { get; private set; }
    public bool Help { get; private set; }

    /// <exception cref="ArgumentException">An option is unknown or lacks its value; the message says which.</exception>
    public static PlayOptions Read(string[] args)
    {
        var options = new PlayOptions();
        for (var i = 0; i < args.Length; i++)
        {
            // Steps onto the value and returns it, so the loop's own step then lands on the next
            // option: for "--seed 7" i goes from 0 to 1 here and to 2 in the loop. At the end of
            // the arguments i has already moved past them, which is why the message names args[i -
            // 1].
            string Value() => ++i < args.Length ? args[i] : throw new ArgumentException($"{args[i - 1]} needs a value");
            switch (args[i])
            {
                case "--scene":
                    options.Scene = Value();
                    // WHAT may be left out, so the next argument is only taken if it does not
                    // begin with a dash: in "--scene NAME --phone" What stays empty and --phone is
                    // read as an option of its own.
                    if (i + 1 < args.Length && !args[i + 1].StartsWith('-'))
                        options.What = Value();
                    break;
                case "--journey": options.Journey = Value(); break;
                case "--visit": options.Journey = "visit"; break;
                // Shares Journey and Seed with other options, so "--monkey 7 --seed 9" runs with
                // 9.
                case "--monkey": (options.Journey, options.Seed) = ("monkey", Number(Value())); break;
                case "--seed": options.Seed = Number(Value()); break;
                case "--minutes": options.Minutes = Number(Value()); break;
                case "--serve": options.Serve = true; break;
                case "--join": options.Join = Number(Value()); break;
                case "--headless": options.Headless = true; break;
                case "--die-at": options.DieAt = Value(); break;
                case "--again": options.Again = true; break;
                case "--place": options.Place = Value(); break;
                case "--phone": options.Phone = true; break;
                case "--probe":
                    options.Probe = true;
                    // Looks ahead as --scene does, but whatever is taken must be a number, or
                    // Number throws.
                    if (i + 1 < args.Length && !args[i + 1].StartsWith('-'))
                        options.LongFrameMs = Number(Value());
                    break;
                case "--frames": options.Frames = Number(Value()); break;
                case "--shots": options.Shots = Value(); break;
                case "--size":
                    var sides = Value().Split('x');
                    // Only a small x parts the sides: "1280X720" stays one piece and is refused
                    // here, while "x720" gives two and fails in Number on the empty first one.
                    if (sides.Length != 2)
                        throw new ArgumentException("--size is like 1280x720");
                    (options.Width, options.Height) = (Number(sides[0]), Number(sides[1]));
                    break;
                case "--scale":
                    var scale = Value();
                    // The invariant culture makes 0.8 mean the same on every machine, whatever its
                    // decimal sign. Both bounds are allowed, and NaN fails the comparison like any
                    // number outside them.
                    options.Scale = float.TryParse(scale, CultureInfo.InvariantCulture, out var number) && number is >= Cameras.SmallestScale and <= 1
                        ? number
                        : throw new ArgumentException($"--scale is from {Cameras.SmallestScale} to 1, not {scale}");
                    break;
                case "--servers": options.Servers = Value(); break;
                case "--help" or "-h": options.Help = true; break;
                // No value has been taken yet, so args[i] is still the option itself.
                default: throw new ArgumentException($"Unknown option {args[i]}");
            }
        }
        return options;
    }

    /// <summary>
    /// NumberStyles.None lets digits through and nothing else, so "-5", "+5", " 5" and "1,000" are
    /// refused. A 0 fails the comparison, and 2147483648 is too large for an int, so TryParse
    /// returns false and the same message follows.
    /// </summary>
    static int Number(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number > 0
            ? number
            : throw new ArgumentException($"\"{text}\" is no number above 0");
}
