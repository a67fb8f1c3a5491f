using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets the player choose what his pets pick up, where the server has that. One choice for all his characters.</summary>
public sealed class ZyrPetFilterFeature(Func<ZyrCosFeature?> pets) : WorldFeature
{
    public const string MaxDegreeSetting = "PET_FILTER_MAX_DEGREE", FolderName = "Setting", FileName = "pfilter.dat";

    const int MaxFileBytes = 4096;

    ZyrPetFilterWindow? window;
    BrenxPetFilter? filter;

    /// <summary>The choices as this window of the game has last read or written them: what differs was changed here.</summary>
    byte[] known = [];

    public bool Enabled => World.ServerConfig is { EnableMacroPetFilter: true };

    /// <summary>The highest degree that there is on this server.</summary>
    public int MaxDegree =>
        World.ClientSettings is { } settings ? BrenxPetFilter.MaxDegreeOf(settings.GetInt(MaxDegreeSetting, BrenxPetFilter.DefaultMaxDegree))
        : World.ServerConfig is { PetFilterMaxDegree: > 0 and var told } ? BrenxPetFilter.MaxDegreeOf(told)
        : BrenxPetFilter.DefaultMaxDegree;

    /// <summary>What the player has ticked; read from his file when it is first needed.</summary>
    public BrenxPetFilter Filter
    {
        get
        {
            if (filter == null)
                known = (filter = Load()).ToFile();
            return filter;
        }
    }

    public static string FilePath => Path.Combine(Device.DataFolder, FolderName, FileName);

    public void Toggle()
    {
        if (Enabled)
            EnsureWindow()?.Toggle();
    }

    /// <returns>Whether this window shows what pets gather, in place of the pet window's own page.</returns>
    public bool OpenFromPetWindow(UiRect petWindow)
    {
        if (!Enabled || EnsureWindow() is not { } open)
            return false;
        open.OpenBeside(petWindow);
        return open.IsOpen;
    }

    /// <returns>Whether it was open.</returns>
    public bool EscClose() => window?.CloseIfOpen() ?? false;

    /// <summary>Holds for the pets at once.</summary>
    public void SetBox(int box, bool on)
    {
        var begins = box == BrenxPetFilter.Grab && on && !Filter[box];
        Filter[box] = on;
        if (begins)
            pets()?.FreePickPets();
    }

    /// <summary>
    /// Keeps the choices for the next time. Another window of the game may have saved since: only what the player has changed
    /// in this one replaces what the file has.
    /// </summary>
    public void Save()
    {
        try
        {
            var mine = Filter.ToFile();
            var all = File.Exists(FilePath) ? Read().ToFile() : mine;
            for (var i = 0; i < all.Length; i++)
                if (mine[i] != known[i])
                    all[i] = mine[i];
            Directory.CreateDirectory(Path.GetDirectoryName(FilePath)!);
            WholeFile.Write(FilePath, all);
            known = mine;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ZyrMobile] pet filter: {FileName} not saved ({failure.GetType().Name})");
        }
    }

    public override void Tick(float deltaTime)
    {
        if (Enabled)
        {
            (World.PetFilter, World.PetFilterMaxDegree) = (Filter, MaxDegree);
            return;
        }
        World.PetFilter = null;
        window?.Close();
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.PetFilter, EscClose));
        Keep(BrenxMenu.RegisterWindow(BrenxMenu.PetFilterWindow, Toggle));
        Listen(() => ZyrCosWindow.SetupTabOpens = OpenFromPetWindow, static () => ZyrCosWindow.SetupTabOpens = null);
    }

    protected override void Detached()
    {
        window?.Dispose();
        World.PetFilter = null;
        (window, filter) = (null, null);
    }

    ZyrPetFilterWindow? EnsureWindow() => window ??= World.Windows() is { } context ? new(context, this) : null;

    static BrenxPetFilter Load()
    {
        try
        {
            return Read();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ZyrMobile] pet filter: {FileName} not read ({failure.GetType().Name})");
            return new();
        }
    }

    static BrenxPetFilter Read() =>
        new FileInfo(FilePath) is { Exists: true, Length: <= MaxFileBytes } ? BrenxPetFilter.FromFile(File.ReadAllBytes(FilePath)) : new();
}
