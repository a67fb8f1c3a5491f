using System.Runtime.InteropServices;

namespace ZyrMobile.Engine.Platform;

/// <summary>
/// Linux keeps what native code has freed, such as the driver's copies of textures, for the program's next use. After much
/// was freed at once, the system gets it back.
/// </summary>
public static partial class FreedMemory
{
    static bool canReturn = OperatingSystem.IsLinux();

    /// <summary>Returns at once; a worker does it.</summary>
    public static void Return()
    {
        if (canReturn)
            ThreadPool.QueueUserWorkItem(static _ => Trim());
    }

    static void Trim()
    {
        try
        {
            malloc_trim(0);
        }
        catch (Exception failure) when (failure is DllNotFoundException or EntryPointNotFoundException)
        {
            // Not every system's library has it.
            canReturn = false;
        }
    }

    [LibraryImport("libc")]
    private static partial int malloc_trim(nuint kept);
}
