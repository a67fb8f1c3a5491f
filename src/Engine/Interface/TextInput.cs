namespace ZyrMobile.Engine.Interface;

/// <summary>Connects the field that is being typed in with keyboard, input method and clipboard.</summary>
static class TextInput
{
    static string clipboard = "";

    public static InputField? Field { get; private set; }
    public static string Clipboard { get => clipboard; set => clipboard = value; }
    public static bool IsShiftHeld { get; set; }

    public static void Start(InputField field) => Field = field;

    public static void Stop(InputField field)
    {
        if (Field == field)
            Field = null;
    }
}
