using KestravaSecurityApi;
using ZyrMobile.Effects;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets it snow while the server's snow event runs.</summary>
/// <param name="isKnown">Whether the table of events lists one; the others are nothing to the game.</param>
public sealed class ZyrWeatherEventFeature(Func<uint, bool> isKnown) : WorldFeature
{
    protected override void Attached()
    {
        Observe(WeatherProtocol.EventState, OnEventState);
        Listen(() => World.Teleported += ReadRunning, () => World.Teleported -= ReadRunning);
        ReadRunning();
    }

    protected override void Detached() => WeatherEvents.WorldClosed();

    void OnEventState(Packet packet)
    {
        if (WeatherProtocol.TryReadEvent(packet, out var id, out var state) && isKnown(id) && WeatherEvents.State(id, state, out var type, out var intensity))
            ZyrWeather.SetFromEvent(type, intensity);
    }

    // Events that began before the character came.
    void ReadRunning()
    {
        foreach (var id in World.Me?.Events ?? [])
            if (isKnown(id) && WeatherEvents.Running(id, out var type, out var intensity))
                ZyrWeather.SetFromEvent(type, intensity);
    }
}
