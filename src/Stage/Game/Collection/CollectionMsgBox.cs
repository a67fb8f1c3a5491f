/*
 * Asks whether a named talisman should be registered and runs the caller's action on a yes. Show
 * opens the window, then stores the action and fills in the name and picture; Confirm closes the
 * window and runs the action, while closing it in any other way forgets it.
 */
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks before a talisman goes into the collection book.</summary>
sealed class CollectionMsgBox(WindowContext context) : GameWindow(context)
{
    public const string File = "nifcollectionmsgbox.2dt";

    Action? confirm;

    protected override bool Asks => true;

    /// <summary>Asks anew; a question that was open before has no answer any more.</summary>
    public void Show(string name, string picture, Action confirm)
    {
        Open();
        if (!IsOpen)
            return;
        this.confirm = confirm;
        Window!.SetText("#270", name);
        CommunityUi.SetPicture(Window["#9"], picture);
        PcWindowPlace.Centre(Window.Root);
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, File, null, "Confirmation window", oddIsMiddle: true);

    protected override void Built(PcWindow window)
    {
        window.Name = window.Root.Owner.Name = "Collection confirm";
        window.Use("#268", Confirm);
        window.Use("#269", CloseByPlayer);
    }

    protected override void Closed() => confirm = null;

    void Confirm()
    {
        // Closing clears the field, so the action is taken out first; read after Close it would be
        // null.
        var confirmed = confirm;
        Close();
        Handlers.Run(confirmed, "to register a talisman");
    }
}
