using ZyrMobile.Bench;

// The engine's peer draws in a process of its own.
if (args is ["peer", var scene])
    return EnginePeer.Run(scene);

// One measurement a file; ./bench NAME runs one, ./bench all of them.
(string Name, Action Run)[] all =
[
    ("formats", Formats.Run),
    ("effects", Effects.Run),
    ("layouts", Layouts.Run),
    ("wire", Wire.Run),
    ("tables", Tables.Run),
    ("walking", Walking.Run),
    ("routes", Routes.Run),
    ("rays", Rays.Run),
    ("engine", Engine.Run),
    ("start", Start.Run),
    ("first", First.Run),
    ("lobby", Lobby.Run),
    ("kit", Kit.Run),
    ("world", World.Run),
    ("ride", Ride.Run),
    ("passes", Passes.Run),
    ("interface", Interface.Run),
    ("install", Install.Run),
    ("sound", Sound.Run),
    ("chat", Village.Talking),
    ("hud", Hud.Run),
    ("plates", Plates.Run),
    ("bag", Bag.Run),
    ("combat", Combat.Run),
];

if (args.FirstOrDefault(name => !all.Any(bench => bench.Name == name)) is { } unknown)
{
    Console.Error.WriteLine($"There is no measurement \"{unknown}\"; there are: {string.Join(", ", all.Select(static bench => bench.Name))}");
    return 2;
}
var wanted = all.Where(bench => args.Length == 0 || args.Contains(bench.Name)).ToArray();
if (wanted is [var only])
{
    only.Run();
    return 0;
}

// Each in a process of its own: none warms or burdens the next, and one that breaks ends alone.
var broken = wanted.Where(static bench => !OwnProcess.Run(bench.Name)).Select(static bench => bench.Name).ToArray();
if (broken.Length > 0)
    Console.Error.WriteLine($"failed: {string.Join(", ", broken)}");
return broken.Length > 0 ? 1 : 0;
