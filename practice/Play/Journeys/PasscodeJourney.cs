/*
 * Makes a passcode, first with a wrong repetition and then with the right one, and unlocks the
 * account with it. Enter types on the keys shown on the screen, one tap for each digit. The first
 * try fails only because the account's passcode differs from 654321.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PasscodeJourney : Journey
{
    const string Digits = Names.Account.Passcode;

    public override string Name => "passcode";
    public override string Shows => "the player makes a passcode, unlocks the account with it and comes to the characters";
    public override string Servers => "NewPasscode, NoCipher";

    public override async Task Go(Player player)
    {
        await player.ToLogin();
        await player.LogIn();
        await player.See("Confirm Pin Code");
        await Enter(Digits);
        await player.Picture("create");
        await Enter("654321");
        await player.Tap("Submit");
        await player.See("Passcode doesn't match.");

        // After the mismatch both entries start empty, so the code is typed twice in one go; the
        // input moves on to the second by itself.
        await Enter(Digits + Digits);
        await player.Tap("Submit");
        await player.See("Passcode created successfully.");
        await player.Picture("unlock");
        await Enter(Digits);
        await player.Tap("Submit");
        await player.SeeCharacters();
        await player.Picture("characters");

        async Task Enter(string digits)
        {
            foreach (var digit in digits)
                await player.Tap($"Key {digit}");
        }
    }
}
