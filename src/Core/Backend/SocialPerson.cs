using System.Text.Json.Serialization;

namespace Quenvar.Backend;

/// <summary>Somebody as a social network tells of him.</summary>
public sealed record SocialPerson
{
    [JsonPropertyName("id")] public string ID { get; init; } = "";
    [JsonPropertyName("first_name")] public string FirstName { get; init; } = "";
}

/// <summary>Somebody's friends, as a social network lists them.</summary>
public sealed record SocialFriends
{
    [JsonPropertyName("data")] public SocialPerson[] People { get; init; } = [];
}
