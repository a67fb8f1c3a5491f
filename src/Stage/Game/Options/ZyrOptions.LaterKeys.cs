namespace ZyrMobile.Stage.Game.Options;

// The options' file has no room for the keys that came later: they stand with the preferences.
public static partial class ZyrOptions
{
    /// <summary>Whether the player holds the key that he has bound to something.</summary>
    public static bool IsHeld(KeyAction action)
    {
        var code = Current.Keys[(int)action];
        if (code == 0)
            return false;
        foreach (var (key, its) in OptionWindow.KeyCodes)
            if (its == code && Input.Held(key))
                return true;
        return false;
    }

    static string PreferenceOf(int action) => $"zyr.key.{(KeyAction)action}";

    static void LoadLaterKeys(OptionSet into)
    {
        for (var i = OptionSet.KeyCount; i < into.Keys.Length; i++)
        {
            var key = (uint)Preferences.Current.Get(PreferenceOf(i), (int)into.Keys[i]);
            // What the player has given another use before this one came keeps that.
            into.Keys[i] = Array.IndexOf(into.Keys, key, 0, i) < 0 ? key : 0;
        }
    }

    /// <returns>False when they could not be saved.</returns>
    static bool SaveLaterKeys(OptionSet from)
    {
        for (var i = OptionSet.KeyCount; i < from.Keys.Length; i++)
            Preferences.Current.Set(PreferenceOf(i), (int)from.Keys[i]);
        return Preferences.Current.Save();
    }
}
