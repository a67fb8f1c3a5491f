/*
 * Turns one script command into a typed record, or into null when its name is another. Most
 * readers hand their word and a lambda to Read, which checks the name and whether arguments are
 * needed, then starts an Args cursor. Each value taken from Args moves that cursor, so the order
 * of calls in a lambda is the order of arguments in the script line and must not be rearranged.
 * EffectCreate and CameraInsert drive Args themselves, and the two camera tests returning bool
 * look at the name alone.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>
/// Reads what a scene's command says, one reader a word. Null for another word, and for most words without anything
/// behind them; what a short line lacks has its usual value.
/// </summary>
public static partial class QsRead
{
    /// <summary>
    /// π / 180, from degrees to radians: 90 becomes about 1.5708.
    /// </summary>
    internal const float Radian = 0.017453292f;

    /// <summary>
    /// A null command has no name and so matches no word; that is why readers may write command!
    /// once this was true.
    /// </summary>
    public static bool Is(QuestScriptCommand? command, string word) => command?.Name == word;

    public static QsStart? Start(QuestScriptCommand? command) => Read(command, "S_Start", static (ref Args a) =>
    {
        var (clone, invisible) = (a.Flag(true), 0);
        // Parts add up as bits: INVISIBLE_PLAYER|INVISIBLE_USER gives 1 | 2 = 3. They are compared
        // exactly, blanks included, and unknown ones add nothing.
        foreach (var word in a.Str("").Split('|'))
            invisible |= word switch { "INVISIBLE_PLAYER" => QsStart.Player, "INVISIBLE_USER" => QsStart.Users, _ => 0 };
        return new QsStart(clone, invisible);
    }, canBeBare: true);

    public static QsEnd? End(QuestScriptCommand? command) => Read(command, "S_End", static (ref Args a) => new QsEnd(a.Flag(true)), canBeBare: true);

    /// <summary>
    /// An unknown word gives a record of zeros rather than null, and BarHeight takes its mode 0 for
    /// no bar. Duration and height are read only after a known word.
    /// </summary>
    public static QsSubTitle? SubTitle(QuestScriptCommand? command) => Read(command, "S_SubTitle", static (ref Args a) =>
        a.Str("") switch { "STITLE_START" => QsSubTitle.Comes, "STITLE_FINISH" => QsSubTitle.Goes, _ => (byte)0 } is not 0 and var mode
            ? new QsSubTitle(mode, a.Ms(), a.Long(0))
            : new(0, 0, 0), canBeBare: true);

    public static QsObjectCreate? ObjectCreate(QuestScriptCommand? command) => Read(command, "S_ObjectCreate", static (ref Args a) =>
        new QsObjectCreate(a.Str(""), a.Str(""), a.Byte(), a.Byte(), a.Float(), a.Float(), a.Float(), a.Float(), a.Float()));

    public static QsObjectCreateIndex? ObjectCreateIndex(QuestScriptCommand? command) => Read(command, "S_ObjectCreateIndex", static (ref Args a) =>
        new QsObjectCreateIndex(a.Str(""), a.Long(0), a.Byte(), a.Byte(), a.Float(), a.Float(), a.Float(), a.Float(), a.Float()));

    public static QsObjectOptionSet? ObjectOptionSet(QuestScriptCommand? command) => Read(command, "S_ObjectOptionSet", static (ref Args a) =>
    {
        var (name, option) = (a.Str(""), Option(a.Str("")));
        // Only the two speed options take a third argument; for the others Speed stays 0 whatever
        // follows. An unknown word has option 0.
        return new QsObjectOptionSet(name, option, option is QsObjectOptionSet.WalkSpeed or QsObjectOptionSet.RunSpeed ? a.Float() : 0);
    });

    /// <summary>
    /// Missing and out of range differ: no armour argument gives 0, which dresses nobody, while 7
    /// gives 1. A missing weapon gives 0, which lies outside both races' kinds, so that WeaponKind
    /// picks one.
    /// </summary>
    public static QsObjectEquipSetIndex? ObjectEquipSetIndex(QuestScriptCommand? command) => Read(command, "S_ObjectEquipSetIndex", static (ref Args a) =>
        new QsObjectEquipSetIndex(a.Str(""), a.Long(0), a.More ? OneOr(a.Long(0), 3) : 0, a.More ? OneOr(a.Long(0), 15) : 0, a.Flag(false)));

    public static QsObjectRef? ObjectRelease(QuestScriptCommand? command) => Named(command, "S_ObjectRelease");

    public static QsObjectMoveTo? ObjectMoveTo(QuestScriptCommand? command) => Read(command, "S_ObjectMoveTo", static (ref Args a) =>
        new QsObjectMoveTo(a.Str(""), a.Byte(), a.Byte(), a.Float(), a.Float(), a.Float()));

    public static QsObjectAniToName? ObjectAniToName(QuestScriptCommand? command) => Read(command, "S_ObjectAniToName", static (ref Args a) =>
        new QsObjectAniToName(a.Str(""), a.Blend(), a.Float(1), a.Path()));

    public static QsObjectAniToIndex? ObjectAniToIndex(QuestScriptCommand? command) => Read(command, "S_ObjectAniToIndex", static (ref Args a) =>
    {
        var (name, blend, speed) = (a.Str(""), a.Blend(), a.Float(1));
        // The star is required and cut off: *ANI_STAND2 is looked up as ANI_STAND2 and gives 122.
        // Without it the name is empty and the type −1.
        var animation = a.Str("") is ['*', .. var motion] ? motion : "";
        return new QsObjectAniToIndex(name, blend, speed, animation, AnimationType(animation));
    });

    public static QsObjectRef? ObjectAniStopAll(QuestScriptCommand? command) => Named(command, "S_ObjectAniStopAll");

    public static QsObjectTurn? ObjectTurn(QuestScriptCommand? command) =>
        Read(command, "S_ObjectTurn", static (ref Args a) => new QsObjectTurn(a.Str(""), a.Float(), a.Byte()));

    public static QsObjectMotionState? ObjectMotionState(QuestScriptCommand? command) =>
        Read(command, "S_ObjectMotionState", static (ref Args a) => new QsObjectMotionState(a.Str(""), a.Byte()));

    public static LobbyScriptEffect? EffectCreate(QuestScriptCommand? command)
    {
        if (!Is(command, "S_EffectCreate") || command!.Args.Length == 0)
            return null;
        var a = new Args(command);
        // Built here and not through Read because it needs the command's own time, which Args
        // doesn't give out; milliseconds become seconds.
        return new(command.TimeMs / 1000f, a.Str(""), a.Path(), a.Byte(), a.Byte(), a.Float(), a.Float(), a.Float(), a.Float(), a.Float(), a.Flag(false));
    }

    public static QsDecoEftAdd? DecoEftAdd(QuestScriptCommand? command) => Read(command, "S_DecoEftAdd", static (ref Args a) =>
    {
        var (name, x, y, z) = (a.Str(""), a.Float(), a.Float(), a.Float());
        var (loops, scale, time) = (a.Flag(false), a.Float(), Ms(a.Float()));
        // Bone searches the whole line and leaves the cursor alone, so the path below still takes
        // the next argument. It is tried only if an argument is left after the time.
        var bone = a.More ? Bone(a.Text) : "";
        return new QsDecoEftAdd(name, x, y, z, loops, scale, time, a.Path(), bone);
    });

    public static QsObjectRef? DecoEftClear(QuestScriptCommand? command) => Named(command, "S_DecoEftClear");

    public static QsStaticCreateEx? StaticCreateEx(QuestScriptCommand? command) => Read(command, "S_StaticCreateEx", static (ref Args a) =>
        new QsStaticCreateEx(a.Str(""), Horizontal(a.Str("")), Vertical(a.Str("")), Horizontal(a.Str("")), Vertical(a.Str("")), a.Long(0), a.Long(0), a.Long(0), a.Long(0),
            a.Byte(), a.Byte(), a.Byte(), a.Byte(), a.Byte(), a.Byte(), a.Quoted()));

    public static QsObjectRef? StaticRelease(QuestScriptCommand? command) => Named(command, "S_StaticRelease");

    public static QsTeleport? Teleport(QuestScriptCommand? command) => Read(command, "S_Teleport", static (ref Args a) =>
        new QsTeleport(a.Str(""), a.Byte(), a.Byte(), a.Float(), a.Float(), a.Float(), a.Float()));

    public static QsLighting? Lighting(QuestScriptCommand? command) => Read(command, "S_Lighting", static (ref Args a) =>
    {
        const byte inSteps = 3;

        var light = new QsLighting(a.Float(), a.Byte(), a.Byte(), a.Byte(), a.Byte(), a.Byte());
        // Only mode 3 has three more arguments. The initializers run as written, so the order in,
        // hold, out is that of the script.
        return light.Mode != inSteps ? light : light with { InSeconds = a.WholeSeconds(), HoldSeconds = a.WholeSeconds(), OutSeconds = a.WholeSeconds() };
    }, canBeBare: true);

    public static QsSoundPlay? SoundPlay(QuestScriptCommand? command) => Read(command, "S_SoundPlay", static (ref Args a) => new QsSoundPlay(a.Path()));
    public static QsCameraCreate? CameraCreate(QuestScriptCommand? command) => Read(command, "S_CameraCreate", static (ref Args a) => new QsCameraCreate(a.Flag(true)), canBeBare: true);
    public static bool CameraRelease(QuestScriptCommand? command) => Is(command, "S_CameraRelease");
    public static bool CameraStart(QuestScriptCommand? command) => Is(command, "S_CameraStart");

    public static LobbyCameraKey? CameraInsert(QuestScriptCommand? command)
    {
        // No arguments are asked for: a bare command still inserts a key, with zeros throughout.
        if (!Is(command, "S_CameraInsert"))
            return null;
        var a = new Args(command!);
        return new(a.Float(), a.Byte(), a.Byte(), a.Float(), a.Float(), a.Float(), a.Float(), a.Float(), a.Float(), a.Float());
    }

    public static QsCameraTeleport? CameraTeleport(QuestScriptCommand? command) => Read(command, "S_CameraTeleport", static (ref Args a) =>
        new QsCameraTeleport(a.Byte(), a.Byte(), a.Float(), a.Float(), a.Float(), a.Float(), a.Float(), a.Float(), a.Float()), canBeBare: true);

    public static QsCameraShake? CameraShake(QuestScriptCommand? command) =>
        Read(command, "S_CameraShake", static (ref Args a) => new QsCameraShake(a.Long(0), a.Long(0), a.Long(0), a.Long(0)), canBeBare: true);

    public static QsCameraSetState? CameraSetState(QuestScriptCommand? command) =>
        Read(command, "S_CameraSetState", static (ref Args a) => new QsCameraSetState(a.Byte()), canBeBare: true);

    public static QsTextureFade? TextureFade(QuestScriptCommand? command) => Read(command, "S_TextureFade", static (ref Args a) =>
        new QsTextureFade(a.Str(""), Horizontal(a.Str("")), Vertical(a.Str("")), Horizontal(a.Str("")), Vertical(a.Str("")), a.Long(0), a.Long(0), a.Long(0), a.Long(0),
            a.Float(), a.Float(), a.Float(), a.Path()));

    public static QsDecoSkillTarget? DecoSkillTarget(QuestScriptCommand? command) =>
        Read(command, "S_DecoSkillTarget", static (ref Args a) => new QsDecoSkillTarget(a.Str(""), a.Str(""), a.Str(""), a.Str(""), a.Ms()));

    public static QsSetBgm? SetBgm(QuestScriptCommand? command) => Read(command, "S_SetBGM", static (ref Args a) => new QsSetBgm(a.Path(), a.Long(0)));

    public static QsViewSightRanger? ViewSightRanger(QuestScriptCommand? command) =>
        Read(command, "S_ViewSightRanger", static (ref Args a) => new QsViewSightRanger(a.Long(0)), canBeBare: true);

    internal static int Ms(double seconds) => QuestScript.ToInt(seconds * 1000);

    /// <summary>
    /// For commands that need nothing but the name of their target; without an argument they give
    /// null.
    /// </summary>
    static QsObjectRef? Named(QuestScriptCommand? command, string word) => Read(command, word, static (ref Args a) => new QsObjectRef(a.Str("")));

    static T? Read<T>(QuestScriptCommand? command, string word, Reader<T> read, bool canBeBare = false) where T : class
    {
        // Commands that may be bare go on with an empty cursor, and their readers get the usual
        // values.
        if (!Is(command, word) || !canBeBare && command!.Args.Length == 0)
            return null;
        var a = new Args(command!);
        return read(ref a);
    }

    /// <summary>
    /// Anything outside 1 to most becomes 1, not the nearest bound: with most 3, both 0 and 4 give
    /// 1.
    /// </summary>
    static int OneOr(int value, int most) => value >= 1 && value <= most ? value : 1;

    /// <summary>
    /// Func can't take a parameter by ref. Args is a struct, so by value a reader would advance
    /// only a copy of the cursor.
    /// </summary>
    delegate T Reader<T>(ref Args args);

    /// <summary>Takes one thing after the other.</summary>
    struct Args(QuestScriptCommand command)
    {
        /// <summary>
        /// Index of the next argument. Str alone moves it, and the other readers go through Str; at
        /// the end it stands still, so one may go on asking.
        /// </summary>
        int next;

        public readonly string Text => command.Text;
        public readonly bool More => next < command.Args.Length;

        public string Str(string usual) => More ? command.Args[next++] : usual;
        public bool Flag(bool usual) => More ? QuestScript.Wtol(Str("")) != 0 : usual;
        /// <summary>
        /// Keeps the low eight bits instead of clamping: 300 becomes 44, −1 becomes 255.
        /// </summary>
        public byte Byte() => unchecked((byte)Long(0));
        public int Long(int usual) => More ? QuestScript.Wtol(Str("")) : usual;
        public float Float(float usual = 0) => More ? (float)QuestScript.Wtof(Str("")) : usual;
        /// <summary>
        /// Goes through a byte as well, so the seconds wrap at 256: 260 counts as 4.
        /// </summary>
        public float WholeSeconds() => unchecked((byte)QuestScript.ToInt(QuestScript.Wtof(Str(""))));
        public int Ms() => QsRead.Ms(QuestScript.Wtof(Str("")));
        /// <summary>
        /// Blending is the rule: a missing argument or any other word means true.
        /// </summary>
        public bool Blend() => Str("") != "*SCR_ANI_NOBLEND";
        /// <summary>
        /// Takes one argument but returns the first quoted text of the whole line, wherever that
        /// stands; the argument itself counts only if there is none. With no argument left the
        /// result is empty, even if the line holds quotes.
        /// </summary>
        public string Quoted() => More ? QuotedOr(command, Str("")) : "";
        public string Path() => QuestScript.AsciiLower(Quoted());
    }
}
