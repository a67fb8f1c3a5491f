using ZyrMobile.Engine;

var headless = args.Contains("--headless");
var frames = Array.IndexOf(args, "--frames") is var at and >= 0 ? int.Parse(args[at + 1]) : 0;
using var host = new EngineHost(new("Kestrava", Headless: headless, Frames: frames));
host.Run();
return 0;
