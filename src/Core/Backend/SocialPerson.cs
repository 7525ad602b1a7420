using System.Text.Json.Serialization;

namespace Quenvar.Backend;

/// <summary>A person's profile in a social network.</summary>
public sealed record SocialPerson
{
    [JsonPropertyName("id")] public string ID { get; init; } = "";
    [JsonPropertyName("first_name")] public string FirstName { get; init; } = "";
}

/// <summary>A person's friends in a social network.</summary>
public sealed record SocialFriends
{
    [JsonPropertyName("data")] public SocialPerson[] People { get; init; } = [];
}
