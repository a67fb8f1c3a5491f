using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Fetches what the server has changed lately and shows it, also by itself to the first character that enters.</summary>
public sealed class ZyrPatchNotesFeature : WorldFeature
{
    // Once in a run of the program, whoever enters afterwards.
    static bool hasEntered;

    readonly PatchNotesBook book = new();
    ZyrPatchNotesWindow? window;
    bool opensOnArrival;
    double? askedAt;

    public bool IsOn => World.ClientSettings?.IsOn(PatchNotesProtocol.EnableSetting) == true;

    public void Toggle()
    {
        if (!IsOn)
            return;
        if (window is { IsOpen: true })
            window.Close();
        else if (book.Loaded)
            Show();
        else
            Ask();
    }

    public override void Tick(float deltaTime)
    {
        if (hasEntered || World.Me is not { UniqueId: not 0 })
            return;
        hasEntered = true;
        if (IsOn && World.ClientSettings!.IsOn(PatchNotesProtocol.FirstSpawnSetting))
            Ask();
    }

    protected override void Attached()
    {
        On(PatchNotesProtocol.Part, OnPart);
        Keep(BrenxMenu.RegisterWindow(BrenxMenu.PatchNotesWindow, Toggle));
    }

    protected override void Detached()
    {
        window?.Dispose();
        window = null;
    }

    /// <summary>Opens the notes once they are there.</summary>
    void Ask()
    {
        opensOnArrival = true;
        if (Clock.Real - askedAt < PatchNotesProtocol.AskGapSeconds)
            return;
        askedAt = Clock.Real;
        World.Send(PatchNotesProtocol.AskRequest());
    }

    void OnPart(Packet packet)
    {
        if (!book.OnPart(packet))
            return;
        askedAt = null;
        window?.Changed();
        if (IsOn && opensOnArrival)
            Show();
    }

    void Show()
    {
        opensOnArrival = false;
        window ??= World.Windows() is { } context ? new(context, book) : null;
        window?.Open();
    }
}
