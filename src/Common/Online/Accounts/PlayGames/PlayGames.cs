using System.Net.Http.Headers;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>
/// Client of the games service, which is a second way to sign in and stores one saved game for each player. The player is identified by a
/// token in a file in the game's folder. The file is created and used only after the player has agreed.
/// </summary>
internal static class PlayGames
{
    internal const string Service = "savedgames";
    internal const string Google = "google.com";
    internal const string Provider = "playgames.google.com";

    private static readonly ResetAtRestart _reset = new(static () => (_record, Confirm, HasDiskError) = (null, null, false));

    private static PlayerRecord? _record;

    /// <summary>Used only by tests: answers the question for consent in place of the player.</summary>
    internal static Func<bool>? Confirm { get; set; }

    internal static bool IsAuthenticated => _record != null;

    /// <summary>
    /// Whether the last sign-in failed because the player's file could not be read or written. The file itself is unchanged then.
    /// </summary>
    internal static bool HasDiskError { get; private set; }

    internal static Player LocalUser =>
    _record is { } playerRecord && TryReadToken(playerRecord.Token, out var player) ? player : new Player("", "", "");

    /// <summary>Token that proves who the player is. It must never be logged.</summary>
    internal static string IdToken => _record?.Token ?? "";

    internal static string ServerAuthCode => IdToken;

    private static string RecordFile => Path.Combine(App.PersistentFolder, "accounts", "player.json");

    internal static void SignIn(bool silent, Action<bool> done)
    {
        HasDiskError = !TryReadRecord(out var playerRecord);
        if (playerRecord is { HasAgreed: true } || silent || HasDiskError)
        {
            _record = playerRecord is { HasAgreed: true } ? playerRecord : null;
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
                // The player counts as signed in only after the file is written. Without the file, the player's saved game could not be
                // found again.
                var agreed = (playerRecord ?? new PlayerRecord(CloudUtils.GenerateRandomString(40), false)) with { HasAgreed = true };
                HasDiskError = !Save(agreed);
                if (!HasDiskError) _record = agreed;
            }
            done(_record != null);
        }
    }

    /// <summary>Signs the player out. The file with the token is kept, because the player's saved game can't be found without it.</summary>
    internal static void SignOut()
    {
        if (_record == null) return;
        Save(_record with { HasAgreed = false });
        _record = null;
    }

    /// <summary>Returns the player to whom a token belongs. The ID is a hash, so the token can't be guessed from it.</summary>
    internal static bool TryReadToken(string token, out Player player)
    {
        player = new Player(Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token)))[..20], "", "");
        return token.Length >= 20;
    }

    /// <summary>Returns the token in the player's file, even if the player is signed out. Empty if there is none.</summary>
    internal static string ReadToken() => TryReadRecord(out var playerRecord) ? playerRecord?.Token ?? "" : "";

    /// <param name="description">Text for this game in the player's list of saved games.</param>
    /// <param name="token">Token of the player. Null for the player who is signed in.</param>
    internal static Task<FinishedRequest> Request(
        HttpMethod method, string game, string? content = null, string? description = null, string? token = null)
    {
        var address = $"{ServiceAddresses.Of(Service)}/{game}";
        token ??= IdToken;
        return Task.Run(async () =>
        {
            var request = new HttpRequestMessage(method, address);
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", token);
            if (content != null) request.Content = new StringContent(content, Encoding.UTF8, "application/json");
            if (description != null) request.Content?.Headers.Add("Content-Description", description);
            return await HttpRequestCore.Send(request, CancellationToken.None).ConfigureAwait(false);
        });
    }

    private static bool TryReadRecord(out PlayerRecord? playerRecord) =>
        PrivateFile.TryRead(RecordFile, out playerRecord, static c => c.Token != null && TryReadToken(c.Token, out _));

    private static bool Save(PlayerRecord playerRecord)
    {
        try
        {
            PrivateFile.Write(RecordFile, playerRecord);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The player's file can't be written: {exception.GetType().Name}");
            return false;
        }
    }

    internal sealed record Player(string Id, string Name, string Email);

    private sealed record PlayerRecord(string Token, bool HasAgreed)
    {
        /// <summary>Values that were written by a newer version of the game. They are kept.</summary>
        [JsonExtensionData]
        public Dictionary<string, JsonElement>? More { get; init; }
    }
}
