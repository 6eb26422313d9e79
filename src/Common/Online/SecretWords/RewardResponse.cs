using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>One present of an answer.</summary>
public sealed class RewardResponseData
{
    public string reply { get; init; } = "";
    public int quantity { get; init; }

    /// <summary>In letters of any size.</summary>
    public string reward_type { get; init; } = "";

    public string reward_name { get; init; } = "";
}

/// <summary>What stands behind a code. Without a list of presents the code is unknown.</summary>
public sealed class RewardResponse
{
    public int success { get; init; }
    public string reply { get; init; } = "";
    public string message { get; init; } = "";

    /// <summary>For which game the code is.</summary>
    public string game { get; init; } = "";

    /// <summary>The first spelling of a word that has several: they are used up together.</summary>
    public string word { get; init; } = "";

    public IReadOnlyList<RewardResponseData>? bundles { get; init; }

    /// <summary>The code that was sent. Another one may have been typed since.</summary>
    [JsonIgnore]
    public string Code { get; internal set; } = "";
}

public delegate void OnRewardResponse(RewardResponse answer);

public static class RewardResponseParser
{
    /// <exception cref="JsonException">It is no such answer.</exception>
    public static RewardResponse ParseData(string data) =>
        ServiceJson.Read<RewardResponse>(data) ?? throw new JsonException("There is no answer.");
}
