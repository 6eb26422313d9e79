using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>One reward in the answer of the rewards service.</summary>
public sealed class RewardResponseData
{
    public string reply { get; init; } = "";
    public int quantity { get; init; }

    /// <summary>Type of the reward, such as "COINS". It may be written in upper or lower case.</summary>
    public string reward_type { get; init; } = "";

    public string reward_name { get; init; } = "";
}

/// <summary>The answer of the rewards service to a code. If <see cref="bundles"/> is null, the code is unknown.</summary>
public sealed class RewardResponse
{
    public int success { get; init; }
    public string reply { get; init; } = "";
    public string message { get; init; } = "";

    /// <summary>Name of the game to which the code belongs.</summary>
    public string game { get; init; } = "";

    /// <summary>The main spelling of the code. If a code has several spellings, only one of them can be redeemed.</summary>
    public string word { get; init; } = "";

    public IReadOnlyList<RewardResponseData>? bundles { get; init; }

    /// <summary>The code that was sent. The field may contain another text by now.</summary>
    [JsonIgnore]
    public string Code { get; internal set; } = "";
}

public delegate void OnRewardResponse(RewardResponse answer);

public static class RewardResponseParser
{
    /// <exception cref="JsonException">The text is not a valid answer.</exception>
    public static RewardResponse ParseData(string data) =>
        ServiceJson.Read<RewardResponse>(data) ?? throw new JsonException("There is no answer.");
}
