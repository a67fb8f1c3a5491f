using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>The weather: showers pass over the vale, and on the cold hill around the tarn it snows.</summary>
sealed class Skies(Village village, ServerSwitches switches) : ISubject
{
    const byte Clear = 1, Rain = 2, Snow = 3;
    const float ColdReach = 300;
    // Seconds; a shower comes at the end of each round.
    const double Round = 600, Shower = 120;

    static readonly Position Tarn = Walk.OnLand(160, 1760);

    readonly Dictionary<PracticeCharacter, (byte Type, byte Intensity)> told = [];
    readonly double began = ServerTime.Seconds;

    /// <summary>Tells everybody whose weather changes.</summary>
    public void Live()
    {
        var players = village.Players().ToList();
        foreach (var gone in told.Keys.Except(players.Select(static client => client.Character!)).ToList())
            told.Remove(gone);
        foreach (var client in players)
        {
            var weather = Over(client.Character!.Walk.Place);
            if (told.TryGetValue(client.Character, out var before) && before == weather)
                continue;
            told[client.Character] = weather;
            var packet = new Packet(WeatherProtocol.Weather);
            packet.WriteUInt8(weather.Type);
            packet.WriteUInt8(weather.Intensity);
            client.Send(packet);
        }
    }

    (byte Type, byte Intensity) Over(Position place)
    {
        if (switches.Weather is Rain or Snow)
            return (switches.Weather, (byte)150);
        if (!place.IsDungeon && Walk.Distance(place, Tarn) < ColdReach)
            return (Snow, (byte)90);
        var isShower = (ServerTime.Seconds - began) % Round > Round - Shower;
        return isShower ? (Rain, (byte)100) : (Clear, (byte)0);
    }
}
