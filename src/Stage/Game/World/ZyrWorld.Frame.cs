namespace ZyrMobile.Stage.Game;

// What the world does in each frame, and in which order. Who moves before whom after that (people, camera, plates) stands in FrameOrder.
public sealed partial class ZyrWorld
{
    /// <summary>A burst of packets is spread over frames.</summary>
    public const int PacketsPerFrame = 300;

    void UpdateFrame()
    {
        sides.Tick();
        quickslots.DropOldCapes();
        TakePackets();
        AwaitArrival();
        if (hasLeft)
            return;
        // The auto potion drinks from where things lie now.
        quickslots.Tick();
        features.Tick();
        if (hasLeft)
            return;
        services.MainPopup?.Tick();
        if (cover.Update(arrived: hud?.LoadingPanel is not { ActiveSelf: true } && player.Lives()))
            Uncovered();
        input!.TickHover();
        cursor?.Tick();
        walk.TickStick(input.KeysFree);
        autoPath.Tick();
        rig!.IsFaced = walk.ComesBack;
        walk.Tick();
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.Stream))
            land.Stream(cover.IsUp);
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.Models))
            people.AttachModels();
        input.TickKeys();
        targeting.DropLost();
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.Hud))
        {
            hud?.Combat?.SetHideObject(ZyrCharacterSightFeature.HideObjectOn);
            hud?.Tick();
            SkillSlots?.Tick();
            services.Buffs?.Tick();
            miniInfo?.Tick(Clock.Delta);
            music.Tick();
            minimap.Tick();
        }
        packetLog.Flush();
    }

    /// <summary>What was received before the line was cut still counts.</summary>
    void TakePackets()
    {
        if (agent == null)
            return;
        var connected = agent.IsConnected;
        for (var i = 0; i < PacketsPerFrame && !hasLeft && agent.TryReceive(out var packet); i++)
        {
            if (ZyrFrameProbe.On)
                packetLog.Write(packet, null);
            using (ZyrFrameProbe.Packet(packet.Opcode))
                Handle(packet);
        }
        if (!connected && !hasLeft && !EngineHost.Current.IsQuitting && agent.QueuedCount == 0)
            LoseLine();
    }

    /// <summary>The loading picture has gone.</summary>
    void Uncovered()
    {
        ZyrCrashReports.SetPhase("world");
        ZyrFrameProbe.Step(null);
    }
}
