/*
 * Holds the accounts in memory, by lower-case user name, and makes one with its characters the
 * first time a name is asked for. Admit hands out a token for an account and Redeem takes it back
 * once. A new account runs through NewAccount, NewCharacter and FirstGoods, where the switches
 * decide what it gets. Remember ties the accounts to an AccountBook, and until it has been called
 * Write does nothing. New and restored characters draw their ids from the same counter.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Who can log in, and with which characters. Any name opens an account; a file may remember it.</summary>
sealed class Accounts(ServerSwitches switches)
{
    /// <summary>
    /// The key equals the account's User, which Of has already put in lower case; Remember relies
    /// on that when it files restored accounts under User.
    /// </summary>
    readonly Dictionary<string, PracticeAccount> accounts = [];
    /// <summary>
    /// Tokens handed out and not yet redeemed.
    /// </summary>
    readonly Dictionary<uint, PracticeAccount> tokens = [];
    AccountBook? book;
    /// <summary>
    /// Raised before each use, so the first character gets 1001. Restored characters count on from
    /// here too, which keeps ids apart within a run.
    /// </summary>
    uint lastCharacter = 1000;

    /// <summary>Places in a bag with pairs, to move things about.</summary>
    const int LeftFree = 4;

    public PracticeAccount Of(string user)
    {
        // Without this "Anna" and "anna" would be two accounts.
        user = user.ToLowerInvariant();
        if (!accounts.TryGetValue(user, out var account))
            accounts[user] = account = NewAccount(user);
        return account;
    }

    /// <summary>A number that opens the account once at the agent server.</summary>
    public uint Admit(PracticeAccount account)
    {
        // The upper bound is exclusive and the lower one is 1, so a token is never 0.
        var token = (uint)Random.Shared.Next(1, int.MaxValue);
        tokens[token] = account;
        return token;
    }

    /// <summary>
    /// Removing and looking up are one step, so a second try with the same token gives null.
    /// </summary>
    public PracticeAccount? Redeem(uint token) => tokens.Remove(token, out var account) ? account : null;

    /// <summary>Somebody's character, whether he plays or not.</summary>
    public PracticeCharacter? Find(string name) =>
        accounts.Values.SelectMany(static account => account.Characters).FirstOrDefault(character => character.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// Find also sees characters marked as deleted, so their names stay taken as long as they are
    /// in an account.
    /// </summary>
    public bool IsNameTaken(string name) => Names.People.Have(name) || Find(name) != null;

    /// <summary>Writes to a file from now on.</summary>
    /// <param name="goOn">Begin with the accounts that it has.</param>
    /// <returns>The characters that have come back.</returns>
    public List<PracticeCharacter> Remember(string file, bool goOn)
    {
        // Without goOn the book isn't read and an existing file stays as it is until the next
        // Write replaces it.
        List<PracticeCharacter> back = [];
        book = new(file);
        foreach (var account in goOn ? book.Read(() => ++lastCharacter) : [])
        {
            accounts[account.User] = account;
            back.AddRange(account.Characters);
        }
        // The book doesn't store this flag; it follows the switches of the present run.
        foreach (var character in back)
            character.IsGameMaster = switches.GameMaster;
        return back;
    }

    /// <summary>
    /// Hands over all accounts each time, since the book replaces its whole file.
    /// </summary>
    public void Write()
    {
        // A run in which nobody came has nothing to add.
        if (accounts.Count > 0)
            book?.Write(accounts.Values);
    }

    /// <param name="hasHorse">Others earn its bridle from the smith.</param>
    public PracticeCharacter NewCharacter(string name, uint body, byte scale, byte level, uint chest, uint legs, uint feet, uint weapon, bool hasHorse = false)
    {
        // A piece given as 0 is left out of Worn, so no slot holds an item 0.
        var character = new PracticeCharacter(++lastCharacter, name, body)
        {
            Scale = scale,
            Level = level,
            Worn = new[] { (PracticeServers.SlotChest, chest), (PracticeServers.SlotLegs, legs), (PracticeServers.SlotFeet, feet), (PracticeServers.SlotWeapon, weapon) }
                .Where(worn => worn.Item2 != 0).ToDictionary(worn => worn.Item1, worn => worn.Item2),
            IsGameMaster = switches.GameMaster,
        };
        // Here the given level counts on top of the academy's: 5 becomes EstablishLevel + 5. The
        // sum is an int, hence the cast.
        if (switches.Veterans)
            (character.Level, character.Belongings.Gold) = ((byte)(AcademyProtocol.EstablishLevel + level), 2 * AcademyProtocol.EstablishFee);
        if (switches.Beginners)
            character.GuidePages = 0;
        if (switches.Rage)
            character.Anger = StateProtocol.MaxVuve;
        if (switches.Bot)
            BotAnswers.SetUp(character, isArcher: switches.Weapons);
        if (switches.Hawk)
        {
            character.Blessings[Names.Skills.Hawk] = (character.Id, ServerTime.UtcNow.AddMinutes(5));
            // Each new skill takes the place of another at the same index, so the list keeps its
            // length and order. The one replaced must be in the list, or IndexOf gives -1 and the
            // assignment throws.
            foreach (var (skill, instead) in new[] { (Names.Skills.Pyre, Names.Skills.Stride), (Names.Skills.Snare, Names.Skills.Whirl), (Names.Skills.Bond, Names.Skills.Arrow), (Names.Skills.Bear, Names.Skills.Ember) })
                character.Skills[character.Skills.IndexOf(instead)] = skill;
        }
        // The pairs go in before the first goods, which then only get what room is left.
        if (switches.Pairs)
            foreach (var goods in pairs)
                character.Belongings.Add(goods);
        // Without Pairs everything is added. With it, goods go in only while more than LeftFree
        // places are free, so at 5 free one may follow and at 4 none. Kinds already among the
        // pairs are passed over: the potions are, the horn isn't.
        foreach (var goods in FirstGoods(hasHorse))
            if (!switches.Pairs || character.Belongings.FreePlaces > LeftFree && !Array.Exists(pairs, one => one.Item == goods.Item))
                character.Belongings.Add(goods);
        // Add does the work in the condition, and its first null ends the loop. It comes last, so
        // the bows only take places that the other goods left.
        while (switches.FullBags && character.Belongings.Add(new(Names.Objects.Bow)) != null)
        {
        }
        return character;
    }

    /// <summary>Two of a kind, and the second is what somebody means: strong, whole, full, with time left, or with its pet out.</summary>
    static readonly Goods[] pairs =
    [
        new(Names.Objects.Sword), new(Names.Objects.Sword, Plus: 7), new(Names.Objects.Bow, Wear: new Goods(Names.Objects.Bow).Durability), new(Names.Objects.Bow),
        new(Names.Objects.Collar), new(Names.Objects.Collar), new(Names.Objects.Acorns), new(Names.Objects.Acorns),
        new(Names.Objects.Potion, 3), new(Names.Objects.Potion, 40), new(Names.Objects.ManaPotion, 3), new(Names.Objects.ManaPotion, 40),
        new(Names.Objects.Arrows, 20), new(Names.Objects.Arrows, 250), new(Names.Objects.HearthSpirit, Wear: 1), new(Names.Objects.HearthSpirit),
        new(Names.Objects.Ring), new(Names.Objects.Ring, Plus: 3), new(Names.Objects.ElixirCube), new(Names.Objects.ElixirCube) { Inside = 2 },
    ];

    /// <summary>What lies in a new bag, in its order.</summary>
    List<Goods> FirstGoods(bool hasHorse)
    {
        // These two come whatever the switches say; each switch below appends its own, and
        // NewCharacter adds them in this order.
        List<Goods> goods = [new(Names.Objects.Potion, 20), new(Names.Objects.Horn, 5)];
        if (switches.Scrolls)
            goods.AddRange([
                new(Names.Objects.ReturnScroll, 5), new(Names.Objects.ReverseScroll, 5), new(Names.Objects.Cape), new(Names.Objects.BodyScroll, 3),
                new(Names.Objects.Forgetting, 5), new(Names.Objects.Bitters, 5), new(Names.Objects.HearthSpirit), new(Names.Objects.DeepKey, 2),
            ]);
        if (switches.Guild)
            goods.AddRange([new(Names.Objects.Emblem), new(Names.Objects.EmblemEraser)]);
        if (switches.Weapons)
            goods.AddRange([new(Names.Objects.Bow), new(Names.Objects.Staff), new(Names.Objects.Arrows, 50)]);
        if (switches.Alchemy)
            goods.AddRange(AlchemyAnswers.Kit);
        if (switches.Seller)
            goods.AddRange([new(Names.Objects.MarketTicket), new(Names.Objects.Token, 5)]);
        if (switches.Whistles)
            goods.Add(new(Names.Objects.Whistle, 2));
        // Needs both the switch and the parameter; characters made by NewAccount pass true.
        if (switches.Pets && hasHorse)
            goods.Add(new(Names.Objects.Bridle));
        if (switches.Pets)
            goods.AddRange([
                new(Names.Objects.Collar), new(Names.Objects.Acorns),
                new(Names.Objects.Broth, 5), new(Names.Objects.Meat, 5), new(Names.Objects.Herb, 5), new(Names.Objects.Contract, 5),
            ]);
        if (switches.Bot)
            goods.AddRange(BotAnswers.Kit);
        if (switches.Pack)
            goods.Add(new(Names.Objects.Shield));
        // The card stands here twice rather than once with a count of 2, so it is added in two
        // calls.
        if (switches.Keepsakes)
            goods.AddRange([new(Names.Objects.FairCard), new(Names.Objects.FairCard), new(Names.Objects.Spoon), new(Names.Objects.Nail), new(Names.Objects.Feather)]);
        return goods;
    }

    // The first account has the names that people know; further ones carry a number.
    PracticeAccount NewAccount(string user)
    {
        // The new account isn't in the dictionary yet, hence the + 1: with three there, its
        // characters get the mark 4. Restored accounts count as well.
        var mark = accounts.Count == 0 ? "" : $"{accounts.Count + 1}";
        var account = new PracticeAccount(user)
        {
            Passcode = switches.NewPasscode ? null : Names.Account.Passcode,
            StallRuns = switches.OfflineStall,
        };
        // An account stays empty only if none of the other three switches is on, because
        // ManyCharacters and Merged reach into the list by index.
        if (switches is { NoCharacters: true, Veterans: false, ManyCharacters: false, Merged: false })
            return account;
        Add(Names.Account.Man, Names.Objects.ManEast, 5);
        Add(Names.Account.Woman, Names.Objects.WomanEast, 1);
        if (switches.ManyCharacters)
        {
            foreach (var name in new[] { "Aspen", "Clover", "Poppy" })
                Add(name, Names.Objects.ManEast, 12);
            // Index 2 is the first of the three added above, after the man and the woman.
            account.Characters[2].DeletedAt = DateTime.UtcNow.AddDays(-2);
        }
        if (switches.Merged)
        {
            // The suffix comes after the mark, so in a second account the man's name ends in
            // "2@2".
            account.Characters[0].Name += "@2";
            account.Characters[1].GuildToRename = "Millers@2";
        }
        return account;

        // Uses mark and account from the enclosing method, so it can only be called once both are
        // set. The order of calls fixes the indexes used above.
        void Add(string name, uint body, byte level)
        {
            // ClothesOf gives the number of the chest piece; legs and feet are the two numbers
            // that follow.
            var clothes = Names.Objects.ClothesOf(west: false, woman: body == Names.Objects.WomanEast);
            var character = NewCharacter(name + mark, body, 0x22, level, clothes, clothes + 1, clothes + 2, Names.Objects.Sword, hasHorse: true);
            // Has to wait for NewCharacter, which fills the bag and may exchange skills.
            character.QuickPlaces.Fill(character.Belongings, character.Skills);
            // They have been here for a while.
            character.Known.Friends[Names.People.Strollers[0]] = (9001, Names.Objects.ManEast);
            character.Known.Friends[Names.People.AwayFriend] = (9002, Names.Objects.WomanWest);
            account.Characters.Add(character);
        }
    }
}
