namespace ZyrMobile.Bench;

/// <summary>50 people around the player who all talk, each a line a second, with the chat open, beside the same people in silence.</summary>
static class Chat
{
    public static void Run()
    {
        var silent = Village.Talk(linesASecond: 0);
        var talking = Village.Talk(linesASecond: 1);
        Console.WriteLine(FormattableString.Invariant(
            $"a frame's own work among {Village.Talkers} people: talking {talking:0.00} ms, silent {silent:0.00} ms, ratio {talking / silent:0.00}"));
    }
}
