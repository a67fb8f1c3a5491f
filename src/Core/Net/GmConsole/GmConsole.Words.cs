/*
 * Holds the words that mark a typed line as a command of this console. IsConsoleCommand looks them
 * up in Known, and the popup offers them in the sequence of MapOrder. A word listed here is only
 * recognised: Dispatch finds what it does in Handlers, and reports failure for a word without an
 * entry there. New words have to be in lower case, because CommandName lowers what was typed and
 * Known compares exactly.
 */
using System.Collections.Frozen;

namespace ZyrMobile.Net;

public sealed partial class GmConsole
{
    /// <summary>All words that belong to this console and never to the chat, also those that do nothing here.</summary>
    public static readonly string[] AllNames =
    [
        "hwanmode", "verify", "null", "sf", "cf", "cf_clear", "sendmsg", "screenshotfull", "getcurpos", "getcurpos_cam", "msgshow", "plod",
        "showclod", "showfunclod", "add_temppos", "isattack", "msg", "sendnet", "treectrl", "dropper", "dropperall", "gmskill", "finduser",
        "gotown", "totown", "recalluser", "recallguild", "worldstatus", "stat", "loadmonster", "zoe", "zoe2", "makeitem", "movetouser", "settime",
        "ban", "addwp", "delwp", "showwp", "wp", "invisible", "invincible", "instance", "mobkill", "eventon", "eventoff", "window", "realname",
        "liename", "warp", "cm", "textchat", "spawnunique_all", "spawnunique_loc", "gachastart", "gncolor", "idwrite", "movetonpc", "initq",
        "compq", "removeq", "resetq", "useskill", "posto", "putgwndlogtop10", "flagworld", "siege", "script_release", "script", "script_errmsg",
        "script_clear", "script_show", "reg_draw", "liner_clear", "liner_draw", "script_object_create", "script_object_del", "object_create",
        "object_delete", "object_ani", "script_releasedebug", "script_cw_export", "dump_msg", "clearscript", "addrallypoint", "chatclear",
        "timeoff", "timeon", "time", "day", "night", "rain", "snow", "clear", "frame", "cursor", "id", "wire", "ground", "sky", "mapobj", "char",
        "lod", "item", "setspeed", "zoom", "camera", "cameracol", "cwclear", "cwgo", "cwstop", "cs", "snd", "setservertime", "unlockservertime",
        "showservertime", "setoptimizecloth", "weartakeoff", "makeghostuser", "eventcardon", "eventguidetest", "cleareventguidestatus",
        "checkeventguideid", "searcheventguideid", "soloposto", "solo", "barena", "batest", "batest1", "roc", "sethitpos", "makerentitem",
        "triggeraction", "bansel",
    ];

    /// <summary>
    /// Static fields are initialised from top to bottom, so this and MapOrder have to stay below
    /// AllNames, which both read.
    /// </summary>
    public static readonly FrozenSet<string> Known = AllNames.ToFrozenSet(StringComparer.Ordinal);

    /// <summary>The words as lists show them.</summary>
    public static readonly string[] MapOrder = InMapOrder();

    /// <summary>
    /// Tells the shape about each insertion with the number of words already in, from 0 up to one
    /// less than the length, and only then asks for the order. Order gives positions in AllNames,
    /// which are turned back into words.
    /// </summary>
    static string[] InMapOrder()
    {
        var shape = new VcHashShape();
        for (var size = 0; size < AllNames.Length; size++)
            shape.BeforeInsert(size);
        return [.. shape.Order(AllNames).Select(static i => AllNames[i])];
    }
}
