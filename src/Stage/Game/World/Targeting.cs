using System.Buffers.Binary;
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Whom the player has selected.</summary>
public sealed class Targeting
{
    /// <summary>A server that has not answered a selection after so many seconds won't do so any more.</summary>
    const double LongestWait = 5;

    const ushort JobItemInTheWay = 0x6007;
    const string JobItemInTheWayKey = "UIIT_MSG_STRGERR_CANT_SWAP_JOBITEM";

    readonly WorldServices services;
    readonly WorldLine line;
    readonly WorldLand land;
    readonly WorldPeople people;
    readonly Myself my;
    readonly WorldModels models;
    readonly ZyrHud hud;
    readonly List<BuffViewerSlotInfo> buffs = [], curses = [];

    /// <summary>Who asked for the last selection, for the log.</summary>
    string source = "";

    (uint Uid, double At) asked;

    public Targeting(WorldServices services, WorldLine line, WorldLand land, WorldPeople people, PvpSides sides, Myself my, WorldModels models, ZyrHud hud)
    {
        (this.services, this.line, this.land, this.people, this.my, this.models, this.hud) = (services, line, land, people, my, models, hud);
        line.On(CombatProtocol.SelectAnswer, OnSelected);
        line.Sent += OnSent;
        my.Died += ForgetAwaited;
        people.Leaving += entity =>
        {
            if (Awaited == entity.UniqueId)
                ForgetAwaited();
        };
        people.Left += entity =>
        {
            if (entity == Target)
                SetTarget(null);
        };
        people.PetRenamed += ShowAgain;
        people.HealthTold += ShowAgain;
        sides.JobChanged += ShowAgain;
    }

    /// <summary>It may be me.</summary>
    public ZyrEntity? Target { get; private set; }

    /// <summary>Whom the player had selected before.</summary>
    public uint Recent { get; private set; }

    /// <summary>Whom the server was asked to select, until it answers; 0 for nobody.</summary>
    public uint Awaited => Clock.Real - asked.At < LongestWait ? asked.Uid : 0;

    /// <summary>Whom a skill or an attack is for: a quick player uses it before the server has answered his selection.</summary>
    public ZyrEntity? Meant => people.Find(Awaited) ?? Target;

    /// <summary>The selected one, if he is another player.</summary>
    public ZyrEntity? OtherPlayer => Target is { Gone: false, Kind: SpawnKind.Player } other && other != my.Figure ? other : null;

    /// <summary>Somebody is being selected.</summary>
    public event Action? Asked;

    /// <summary>The only place where the target changes. Who shows it hears of it in this order, features last.</summary>
    public void SetTarget(ZyrEntity? entity)
    {
        var changed = entity != Target;
        if (changed && entity != null)
        {
            if (entity.Kind != SpawnKind.Item)
                Recent = Target?.UniqueId ?? 0;
            models.Pets.Select(entity.UniqueId);
        }
        Target = entity;
        ZyrNameplates.SelectedUid = entity?.UniqueId ?? 0;
        hud.ShowTarget(entity);
        if (changed || entity != null)
            land.Ring?.Follow(entity);
        ShowBuffs();
        if (changed)
            services.RaiseTargetChanged(entity);
    }

    /// <summary>Asks the server, whose answer makes him the target.</summary>
    /// <param name="source">Who wants it, for the log.</param>
    public void Select(ZyrEntity entity, string source)
    {
        this.source = source;
        Asked?.Invoke();
        if (line.Offline)
            SetTarget(entity);
        else
            line.Send(CombatProtocol.Select(entity.UniqueId));
    }

    /// <summary>Selects him unless he is the target, or will be.</summary>
    /// <returns>False when he isn't there.</returns>
    public bool Select(uint uid)
    {
        if (people.Find(uid) is not { } entity)
            return false;
        if (entity != Target && Awaited != uid)
            Select(entity, "a macro");
        return true;
    }

    /// <summary>Selects him unless the player talks to him already.</summary>
    public void SelectByGameId(uint uid, string source)
    {
        if (people.Find(uid) is { } entity && uid != services.NpcWindow?.TalksTo)
            Select(entity, source);
    }

    public void SelectRecent()
    {
        if (people.Find(Recent) != null)
            SelectByGameId(Recent, "the recent target key");
        else
            Recent = 0;
    }

    public void SelectMember(PartyMember member)
    {
        if (people.PlayerNamed(member.Name) is { } seen)
            SelectByGameId(seen.UniqueId, "a party slot");
    }

    /// <summary>Once a frame.</summary>
    public void DropLost()
    {
        if (Target is not { } target)
            return;
        const float range = TargetRange.Keep;
        var me = my.Figure;
        if (target.Gone || target != me && me.Lives() && Vector3.DistanceSquared(target.Position, me.Position) > range * range
            || target != me && !ZyrCharacterSightFeature.Present(target)
            || ZyrRegionViewFeature.AfkHidden(target))
            SetTarget(null);
    }

    /// <summary>Health, name or job of somebody differ.</summary>
    public void ShowAgain(ZyrEntity? entity)
    {
        if (entity != null && entity == Target)
            hud.ShowTarget(entity);
    }

    /// <summary>Buffs of somebody differ.</summary>
    public void ShowBuffsOf(uint owner)
    {
        if (Target?.UniqueId == owner)
            ShowBuffs();
    }

    public void ForgetAwaited() => asked = default;

    void ShowBuffs()
    {
        if (hud.Target is not { } window)
            return;
        buffs.Clear();
        curses.Clear();
        if (Target is { Gone: false, Kind: not SpawnKind.Item } target)
            services.Buffs?.ViewerSlots(target.UniqueId, buffs, curses, HudRules.ViewerCapacity(0, HudRules.BuffsPerRow));
        window.SetBuffSlots(buffs, curses);
    }

    void OnSent(Packet request)
    {
        if (request.Opcode == CombatProtocol.SelectRequest)
            asked = (request.GetBytes() is { Length: >= sizeof(uint) } body ? BinaryPrimitives.ReadUInt32LittleEndian(body) : 0, Clock.Real);
    }

    void OnSelected(Packet packet)
    {
        var answer = CombatProtocol.ReadSelect(packet, people.Find(asked.Uid) is { Kind: SpawnKind.Player });
        // Of two, the later one is still awaited.
        if (!answer.Success || answer.UniqueId == asked.Uid)
            ForgetAwaited();
        if (!answer.Success)
        {
            if (answer.ErrorCode == JobItemInTheWay)
                services.SystemLine(services.Text(JobItemInTheWayKey), SystemLineKind.Game);
            return;
        }
        if (people.Find(answer.UniqueId) is not { } selected)
            return;
        if (selected != Target)
            Log.Info($"[ZyrMobile] selected {selected.Kind} '{selected.DisplayName}' {answer.UniqueId} (by {source})");
        if (answer.Hp is { } hp)
            selected.Hp = hp;
        SetTarget(selected);
        if (selected == my.Figure)
            ZyrCombatFeature.ShowRebirthBoxAgain();
    }
}
