namespace Fernhallow.Tests;

/// <summary>The second way to sign in, with its saved game.</summary>
public sealed class PlayerCardTests : TwoDevices
{
    [Fact]
    public void A_player_with_a_card_is_one_account_and_finds_the_village_after_a_restart()
    {
        PlayAs("Oak");
        PlayGames.Confirm = static () => false;
        SignInWithCard();
        Assert.False(FirebaseManager.IsLoggedIn());
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        // The two providers don't both have to be there when uploading is first allowed, so the
        // list is read only once it has two entries.
        Wait(static () => FirebaseManager.firebaseUser?.ProviderData.Count == 2);
        Assert.Equal(["google.com", "playgames.google.com"],
            FirebaseManager.firebaseUser!.ProviderData.Select(static p => p.ProviderId).Order());
        Assert.True(FirebaseManager.Instance.AuthProvidersManager.CheckIfProviderIsLogged(ProvidersID.Google));
        Assert.False(FirebaseManager.Instance.AuthProvidersManager.CheckIfProviderIsLogged(ProvidersID.Email));
        Assert.True(Send());

        var id = FirebaseManager.firebaseUser.UserId;
        Be("mill");
        Assert.Equal((id, false, true), (FirebaseManager.firebaseUser!.UserId, IsAsked, CloudManager.Instance.CanUpload));
        PlayAs("Beech");
        Assert.True(Send());
        SignOut();
        Be("mill");
        // Signing out has to end both the account and the Play Games session; either one left over
        // would count as signed in.
        Assert.False(FirebaseManager.IsLoggedIn() || PlayGames.IsAuthenticated);
    }

    [Fact]
    public void Whoever_lost_the_card_is_told_so_and_can_come_in_with_a_new_one()
    {
        PlayAs("Oak");
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.True(Send());
        // Takes the card away while the account stays signed in. The start then reports
        // Cloud_NoCard and bars deleting the account until a new card is made.
        File.Delete(Path.Combine(App.PersistentFolder, "accounts", "player.json"));
        Game.StartAnew();
        Game.Run(0.1f);
        FirebaseManager.Instance.InitFirebase();
        var view = Scenes.Find<CloudDataView>()!;
        Wait(() => view.Status.key == "Cloud_NoCard");
        Assert.Equal((true, false, "Cloud_NoCard"), (FirebaseManager.IsLoggedIn(), view.deleteAccount.Interactable, view.Status.key));
        SignOut();
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.True(Send());
    }

    private void SignInWithCard()
    {
        var isRefused = false;
        ZeltAuthenticationManager.Instance.GoogleAuthenticationManager.SignInWithGoogle("", () => isRefused = true);
        // A refusal comes only through the callback and success only through CanUpload, so either
        // one has to end the wait.
        Wait(() => isRefused || CloudManager.Instance.CanUpload);
    }
}
