/*
 * Applies one console action at a time to the client's own world: bag, chat window, the player's
 * figure, sky, weather and place. What A, B, X, Y and Z of an action mean depends on its Kind, so
 * each case of Do unpacks them itself. A case whose guard fails does nothing, as does a kind that
 * has no case here. Rage and Warp hold the two actions that take several steps in a fixed order.
 */
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>What a game master's commands do here, without the server.</summary>
public sealed class GmActions(WorldServices services, WorldLand land, Myself my, ZyrHud hud)
{
    public void Do(GmAction action)
    {
        switch (action.Kind)
        {
            case GmActionKind.UseItem:
                // Only the lowest byte of A counts, and it is signed: 2 means the third bag slot,
                // while 255 becomes −1 and so the slot just before the bag.
                services.MainPopup?.UseDirect((byte)((sbyte)action.A + InventoryProtocol.FirstBagSlot));
                break;
            case GmActionKind.ChatClear:
                hud.Chat?.ClearLines();
                break;
            case GmActionKind.Vuve when my.Figure is { Gone: false } me:
                Rage(me, action.A);
                break;
            case GmActionKind.RunSpeed when my.Figure is { Gone: false } me:
                ZyrMonsterRide.Mover(me).RunSpeed = action.X;
                break;
            case GmActionKind.TitleColor:
                my.Figure?.SetGmTitleColor(action.A);
                break;
            case GmActionKind.GameTime:
                // The day is handed back as the clock has it; only the two values after it change.
                if (land.Sky is { Gone: false, HasClock: true } clock)
                    clock.SetClock(clock.ClockDay, (byte)action.A, (byte)action.B);
                break;
            case GmActionKind.SkyTime when land.Sky is { Gone: false } sky:
                sky.SetSkyTime(action.X);
                break;
            case GmActionKind.TimeLock:
                ZyrEnvironment.ClockLocked = action.A != 0;
                break;
            case GmActionKind.Weather when land.Weather is { Gone: false } weather:
                weather.Locked = action.B != 0;
                weather.SetOptions((byte)action.A, (int)action.X);
                break;
            case GmActionKind.Warp:
                Warp(land.ToScene((ushort)action.A, action.X, action.Y, action.Z));
                break;
        }
    }

    /// <param name="mode">0 ends it; 1 is the first level, 2 the second, 3 the second shared with others.</param>
    void Rage(ZyrEntity me, uint mode)
    {
        // Ending it passes no level and leaves the one stored in Myself as it was.
        if (mode == 0)
        {
            ZyrBerserkFeature.ConsoleState(me, vuveLevel: null, bodyState: 0, link: 0);
            return;
        }
        // Mode 1 gives level 0 and no link, 2 gives level 1 and no link, 3 gives level 1 and link
        // 1. A higher mode acts like 2.
        var level = (byte)(mode == 1 ? 0 : 1);
        my.SetVuveLevel(level);
        ZyrBerserkFeature.ConsoleState(me, level, BerserkRules.Berserk, link: (byte)(mode == 3 ? 1 : 0));
    }

    void Warp(Vector3 place)
    {
        if (my.Figure is not { Gone: false } me || !float.IsFinite(place.X) || !float.IsFinite(place.Z))
            return;
        // The figure has to be at its goal before the land is streamed, though there may be no
        // ground yet. That is why it is placed twice.
        me.PlaceAt(place, fromNavigation: false);
        land.Stream(covered: false, leapt: true);
        // Only now there is ground to stand on.
        me.PlaceAt(place, fromNavigation: false);
    }
}
