namespace ZyrMobile.Formats;

/// <summary>The generator that the whole game shares on its main thread. Draw from it in place, never from a copy.</summary>
public static class ClientRand
{
    public static MsvcRand Main = new((uint)Environment.TickCount);

    public static void Seed(uint seed) => Main = new(seed);
}
