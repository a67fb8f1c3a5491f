namespace ZyrMobile.Practice.Play;

/// <summary>Leads random play to where another one could be hit than the player means, and has him do there what can't be taken back.</summary>
sealed class Errands(Intent intent, Random random)
{
    /// <summary>One step of so many is done twice.</summary>
    const int Again = 8;

    const string Yes = "/GDR_MBIN_BTN_OK";

    /// <summary>Where the attack lies. Whoever holds it is asked whether he means to attack the innocent.</summary>
    const string Attack = "/UI/WorldHud/Combat/Skill8/Slot";

    /// <param name="Part">Of the names of the controls that it is about.</param>
    /// <param name="Does">The key for it, or the button for those that he has pointed at; null where a press does it at once.</param>
    /// <param name="Ways">Steps that lead there, the last one first.</param>
    sealed record Errand(string Part, string? Does, params string[] Ways);

    static readonly Errand[] all =
    [
        // Most that can go wrong lies in the bag.
        new($"/{Meaning.Bag}/Slot", null, "key I"),
        new($"/{Meaning.Bag}/Slot", null, "key I"),
        new("/Combat/Item", null),
        new("/GDR_PTYSLOT_BTN_EXITFROMPARTY", null, "key P"),
        new("/COS command/", "key PageUp", "press /UI/WorldHud/Combat/Item1"),
        new(" CNIFGuildGrantPowSlot/", "/#1000/#151", "press /UI/WorldHud/Guild/#47/#38", "key U"),
        new(" CNIFLetterSlot", "/#41", "press /UI/WorldHud/Community/nif/#74", "open #108"),
        new(" CNIFFriendSlot", "/#41", "press /UI/WorldHud/Community/nif/#72", "open #108"),
        new(Attack, null, $"hold {Attack}"),
    ];

    Errand errand = all[0];
    string? last;
    int left;

    /// <param name="open">What lies over the world.</param>
    /// <returns>Null where anything else will do.</returns>
    public string? Next(List<UsableControl> controls, List<string> open)
    {
        if (last == null || random.Next(Again) > 0)
            last = Choose(controls, open);
        return last;
    }

    string? Choose(List<UsableControl> controls, List<string> open)
    {
        // People read a question before they agree.
        if (controls.Find(static control => control.Name.EndsWith(Yes, StringComparison.Ordinal)) is { } yes)
            return random.Next(3) switch { 0 => $"press {yes.Name}", 1 => "wait 1", _ => null };
        if (--left < 0)
            (errand, left) = (Pick(all), 6 + random.Next(10));
        if (errand.Part == Attack)
            return open.Count > 0 ? "key Escape" : HasSelected ? errand.Ways[0] : Strangers() is { Count: > 0 } people ? $"select {Pick(people)}" : null;
        var known = controls.FindAll(control => control.Name.Contains(errand.Part) && intent.Meaning.At(control.Point!.Value).Any());
        if (known.Count == 0)
            return Array.Find(errand.Ways, way => way.Split(' ') is ["press", var name] ? controls.Exists(control => control.Name == name) : open.Count == 0) ?? (open.Count > 0 ? "key Escape" : null);
        if (errand.Does?.StartsWith("key ", StringComparison.Ordinal) == true && random.Next(3) > 0)
            return errand.Does;
        if (errand.Does != null && random.Next(3) == 0 && controls.Find(control => control.Name.EndsWith(errand.Does, StringComparison.Ordinal)) is { } does)
            return $"press {does.Name}";
        var one = Pick(known).Name;
        var other = Pick(known).Name;
        return random.Next(10) switch
        {
            < 6 when one.Contains(Meaning.Bag) && one != other => $"{Hand.Swap} {one}{Hand.Onto}{other}",
            < 1 => $"drag {one}{Hand.Onto}{other}",
            < 4 => $"twice {one}",
            _ => $"press {one}",
        };
    }

    /// <summary>Those who come and go, and aren't of his party.</summary>
    static List<string> Strangers() =>
        [.. VillageSteps.Everybody().Select(static one => one.DisplayName).OfType<string>().Where(static name => Names.People.Passers.Contains(name) && !WorldSteps.World!.Services.IsPartyMember(name)).Order()];

    static bool HasSelected => WorldSteps.World?.Services.Target is { DisplayName: { } name } && Strangers().Contains(name);

    T Pick<T>(IReadOnlyList<T> from) => from[random.Next(from.Count)];
}
