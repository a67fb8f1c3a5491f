namespace ZyrMobile.Net;

/// <summary>What the server has said of the colours and tags of players, by their unique ids, and of guilds.</summary>
public sealed class NameColorBook
{
    /// <summary>How long somebody out of sight is remembered.</summary>
    public const double KeepSeconds = 600;

    readonly Dictionary<uint, User> users = [];
    readonly Dictionary<uint, uint> guilds = [];
    readonly List<uint> gone = [];

    public sealed class User
    {
        public uint NameColor { get; internal set; }
        public uint StallColor { get; internal set; }

        /// <summary>Title of the tag, 0 without one.</summary>
        public uint TitleId { get; internal set; }
        public string? WrittenTag { get; internal set; }

        /// <summary>When he was last in sight or changed, in seconds.</summary>
        public double Seen { get; internal set; }

        public bool Empty => (NameColor | StallColor | TitleId) == 0;
    }

    public int UserCount => users.Count;
    public int GuildCount => guilds.Count;

    /// <summary>Counts the changes of guilds' colours.</summary>
    public int GuildsVersion { get; private set; }

    public User? Get(uint id) => users.GetValueOrDefault(id);

    public void SetColor(uint id, uint color, bool stall, double now) => Change(id, color != 0, now, user =>
    {
        if (stall)
            user.StallColor = color;
        else
            user.NameColor = color;
    });

    public void SetTag(uint id, uint titleId, string? written, double now) =>
        Change(id, titleId != 0, now, user => (user.TitleId, user.WrittenTag) = (titleId, titleId == 0 ? null : written));

    /// <summary>Replaces the colours of all guilds.</summary>
    public void SetGuilds(IReadOnlyList<(uint Guild, uint Color)> colors)
    {
        guilds.Clear();
        foreach (var (guild, color) in colors)
            if (color != 0)
                SetGuild(guild, color);
        GuildsVersion++;
    }

    /// <param name="color">0 for none.</param>
    public void SetGuild(uint guild, uint color)
    {
        if (color == 0)
            guilds.Remove(guild);
        else if (guild != 0 && (guilds.Count < NameColorProtocol.MaxGuilds || guilds.ContainsKey(guild)))
            guilds[guild] = color;
        GuildsVersion++;
    }

    /// <summary>0 for none.</summary>
    public uint GuildColor(uint guild) => guilds.GetValueOrDefault(guild);

    /// <summary>Forgets players who have been out of sight for long.</summary>
    public void Sweep(double now, Func<uint, bool> inSight)
    {
        foreach (var (id, user) in users)
            if (inSight(id))
                user.Seen = now;
            else if (now - user.Seen > KeepSeconds)
                gone.Add(id);
        foreach (var id in gone)
            users.Remove(id);
        gone.Clear();
    }

    public void ClearUsers() => users.Clear();

    // Whoever has nothing left goes. A full book takes nobody new.
    void Change(uint id, bool adds, double now, Action<User> change)
    {
        if (!users.TryGetValue(id, out var user))
        {
            if (!adds || users.Count >= NameColorProtocol.MaxUsers)
                return;
            users[id] = user = new();
        }
        change(user);
        user.Seen = now;
        if (user.Empty)
            users.Remove(id);
    }
}
