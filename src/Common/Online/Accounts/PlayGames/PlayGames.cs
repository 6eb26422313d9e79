using System.Net.Http.Headers;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>
/// The client of the second way to sign in, with a saved game of its own. Who the player is there stands on a card in the game's folder;
/// it is made, and used, only after the player has agreed.
/// </summary>
internal static class PlayGames
{
    internal const string Service = "savedgames";
    internal const string Google = "google.com";
    internal const string Provider = "playgames.google.com";

    private static readonly ResetAtRestart _reset = new(static () => (_record, Confirm, HasDiskError) = (null, null, false));

    private static PlayerRecord? _record;

    /// <summary>Agrees or refuses in tests, instead of the question.</summary>
    internal static Func<bool>? Confirm { get; set; }

    internal static bool IsAuthenticated => _record != null;

    /// <summary>The disk has refused the card, for reading or for writing: the last sign-in failed, and nothing is lost.</summary>
    internal static bool HasDiskError { get; private set; }

    internal static Player LocalUser => _record is { } card && TryReadToken(card.Token, out var player) ? player : new Player("", "", "");

    /// <summary>Proves who the player is; it never reaches a log.</summary>
    internal static string IdToken => _record?.Token ?? "";

    internal static string ServerAuthCode => IdToken;

    private static string RecordFile => Path.Combine(App.PersistentFolder, "accounts", "player.json");

    internal static void SignIn(bool silent, Action<bool> done)
    {
        HasDiskError =
            !PrivateFile.TryRead<PlayerRecord>(RecordFile, out var card, static c => c.Token != null && TryReadToken(c.Token, out _));
        if (card is { HasAgreed: true } || silent || HasDiskError)
        {
            _record = card is { HasAgreed: true } ? card : null;
            done(_record != null);
            return;
        }
        if (Confirm != null) Answer(Confirm());
        else
        {
            Dialogs.Ask(Ui.Key("Account_Card_Title"), Ui.Key("Account_Card_Text"),
                (Ui.Key("Account_Card_No"), () => Answer(false)), (Ui.Key("Account_Card_Yes"), () => Answer(true)),
                refused: () => Answer(false));
        }

        void Answer(bool agrees)
        {
            if (agrees)
            {
                // Without the card nobody finds again what is saved with it.
                var agreed = (card ?? new PlayerRecord(CloudUtils.GenerateRandomString(40), false)) with { HasAgreed = true };
                HasDiskError = !Save(agreed);
                if (!HasDiskError) _record = agreed;
            }
            done(_record != null);
        }
    }

    /// <summary>The card stays, or the villages that were saved with it could not be found again.</summary>
    internal static void SignOut()
    {
        if (_record == null) return;
        Save(_record with { HasAgreed = false });
        _record = null;
    }

    /// <summary>Only whoever has the card can say its token, and the player's id tells nothing about it.</summary>
    internal static bool TryReadToken(string token, out Player player)
    {
        player = new Player(Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token)))[..20], "", "");
        return token.Length >= 20;
    }

    /// <param name="description">What a list of saved games says about this one.</param>
    internal static Task<FinishedRequest> Request(HttpMethod method, string game, string? content = null, string? description = null)
    {
        var (address, token) = ($"{ServiceAddresses.Of(Service)}/{game}", IdToken);
        return Task.Run(async () =>
        {
            var request = new HttpRequestMessage(method, address);
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", token);
            if (content != null) request.Content = new StringContent(content, Encoding.UTF8, "application/json");
            if (description != null) request.Content?.Headers.Add("Content-Description", description);
            return await HttpRequestCore.Send(request, CancellationToken.None).ConfigureAwait(false);
        });
    }

    private static bool Save(PlayerRecord card)
    {
        try
        {
            PrivateFile.Write(RecordFile, card);
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The player's card can't be kept: {fault.GetType().Name}");
            return false;
        }
    }

    internal sealed record Player(string Id, string Name, string Email);

    private sealed record PlayerRecord(string Token, bool HasAgreed)
    {
        /// <summary>What a newer version has written there stays.</summary>
        [JsonExtensionData]
        public Dictionary<string, JsonElement>? More { get; init; }
    }
}
