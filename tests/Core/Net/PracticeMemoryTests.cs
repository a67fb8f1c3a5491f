/*
 * Starts a practice server twice on the same accounts file and checks that friends, academy and
 * guild outlive the first one. Servers.Remember ties a server to the file, and each must be closed
 * before the next begins with it. The other test gives it a file that breaks off in the middle and
 * expects the old text to be kept beside it.
 */
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>What binds a player to others is there again when the village is started anew.</summary>
public sealed class PracticeMemoryTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    /// <summary>
    /// The academy joined in the first village; in the second it is recognised by its guardian's
    /// name.
    /// </summary>
    const uint Archers = 6;
    /// <summary>
    /// The first byte of the answer when a guild cannot be founded.
    /// </summary>
    const byte Refused = 2;
    const string Larks = "Wrens";

    [Fact]
    public void AccountsThatCannotBeReadAreKeptAside()
    {
        // Breaks off inside an object, so it cannot be read as JSON.
        const string damaged = """[{"User":"a","Characters":[{""";
        var file = Path.Combine(Directory.CreateTempSubdirectory().FullName, "accounts.json");
        File.WriteAllText(file, damaged);
        using (var servers = new PracticeServers())
            servers.Remember(file, goOn: true);
        // The text must be unchanged, so that nothing of the accounts is lost when the village
        // goes on without them.
        Assert.Equal(damaged, File.ReadAllText(file + ".unread"));
    }

    [Fact]
    public async Task FriendsAcademyAndGuildLastLongerThanAnEvening()
    {
        var file = Path.Combine(Directory.CreateTempSubdirectory().FullName, "accounts.json");
        using (var servers = new PracticeServers())
        {
            servers.Remember(file, goOn: true);
            using var player = await Visitor.Enter(servers, practice, "a");
            player.Send(GuildProtocol.Create(0, Larks));
            // Each answer is awaited, so the request has been dealt with before the village closes
            // at the end of the block.
            await player.Receive(GuildProtocol.CreateResponse);
            player.Send(AcademyProtocol.Join(Archers));
            await player.Receive(AcademyProtocol.MatchJoinResponse);
            player.Send(CommunityProtocol.Invite(Practice.Names.People.Neighbour));
            await player.Receive(CommunityProtocol.Notice);
        }
        using (var servers = new PracticeServers())
        {
            servers.Remember(file, goOn: true);
            // Another one comes first: what belongs to those who are still away is taken.
            using var other = await Visitor.Enter(servers, practice, "b");
            other.Send(GuildProtocol.Create(0, Larks));
            // Player a has not entered this village yet, so the name can be known as taken from
            // the file alone.
            Assert.Equal(Refused, (await other.Receive(GuildProtocol.CreateResponse)).ReadUInt8());
            other.Send(GuildProtocol.Create(0, "Owls"));
            var founded = await other.Receive(GuildProtocol.CreateResponse);
            Assert.NotEqual(Refused, founded.ReadUInt8());
            // The result byte has to be read first, as the guild's id follows it.
            var othersGuild = founded.ReadUInt32();

            using var player = await Visitor.Enter(servers, practice, "a");
            Assert.True(CommunityProtocol.TryReadFriendList(await player.Receive(CommunityProtocol.FriendList), out var friends));
            Assert.Contains(friends, static friend => friend.Name == Practice.Names.People.Neighbour);
            var (guild, academy) = (new Guild(), new Academy());
            Assert.True(GuildProtocol.TryReadInfo(await player.Receive(GuildProtocol.InfoData), guild));
            Assert.True(AcademyProtocol.TryReadInfo(await player.Receive(AcademyProtocol.Info), academy));
            Assert.Equal((Larks, "Fletcher"), (guild.Name, academy.GuardianName));
            // The other guild was founded while a was away. Had the ids been counted from the
            // beginning again, both guilds could now have the same one.
            Assert.NotEqual(othersGuild, guild.Id);
        }
        // Done after the second village is closed, which worked with the file until then.
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
    }
}
