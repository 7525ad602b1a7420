using System.Net;
using System.Net.Mail;

namespace Quenvar.Email;

/// <summary>The account that sends mail. A class, not a record, so that no text made of it shows the password.</summary>
public sealed class EmailSenderConfig(string host, string emailAddress, string password)
{
    public string Host => host;
    public string EmailAddress => emailAddress;
    internal string Password => password;

    /// <summary>From LIRRA_SMTP_HOST, LIRRA_SMTP_ADDRESS and LIRRA_SMTP_PASSWORD; null unless all three are set.</summary>
    public static EmailSenderConfig? FromEnvironment() =>
        (Read("HOST"), Read("ADDRESS"), Read("PASSWORD")) is ({ Length: > 0 } host, { Length: > 0 } address, { Length: > 0 } password)
            ? new(host, address, password) : null;

    static string? Read(string name) => Environment.GetEnvironmentVariable($"LIRRA_SMTP_{name}");
}

/// <summary>Sends a text as one HTML mail. It blocks until the server answers; the outcome is a line in the log.</summary>
public static class EmailManager
{
    const int Port = 587, TimeoutMS = 20_000;
    const string LocalSender = "lirra@localhost";

    /// <summary>Without a sender account the mail is written as an .eml file into the outbox folder.</summary>
    public static bool SendEmail(EmailSenderConfig? sender, string outbox, string subject, string message, params string[] receivers)
    {
        try
        {
            using var mail = new MailMessage { From = new(sender?.EmailAddress ?? LocalSender), Subject = subject, IsBodyHtml = true };
            mail.Body = ToHtml(message);
            mail.BodyEncoding = System.Text.Encoding.UTF8;
            foreach (var receiver in receivers)
                mail.To.Add(new MailAddress(receiver));
            using var client = sender == null ? CreateFileClient(outbox) : CreateClient(sender);
            client.Send(mail);
            EngineLog.Info(sender == null
                ? $"There is no mail account: the mail was written to {outbox}" : $"The mail was sent to {mail.To}");
            return true;
        }
        catch (Exception failure) when (failure is SmtpException or FormatException or IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(EngineLogType.Warning, Diagnose(failure) + failure.Message, "");
            return false;
        }
    }

    public static string ToHtml(string message) => $"<html><body>{WebUtility.HtmlEncode(message).Replace("\n", "<br />")}</body></html>";

    static SmtpClient CreateClient(EmailSenderConfig sender) => new(sender.Host, Port)
    {
        UseDefaultCredentials = false, Credentials = new NetworkCredential(sender.EmailAddress, sender.Password), EnableSsl = true,
        Timeout = TimeoutMS,
    };

    static SmtpClient CreateFileClient(string outbox) => new()
    {
        DeliveryMethod = SmtpDeliveryMethod.SpecifiedPickupDirectory, PickupDirectoryLocation = Directory.CreateDirectory(outbox).FullName,
    };

    static string Diagnose(Exception failure) => (int?)(failure as SmtpException)?.StatusCode switch
    {
        null => "The mail was not sent.\n",
        534 => "Please check your email. Check for security mail and allow less secure apps\n",
        535 => "Incorrect email address or password!\n",
        var status => $"The mail was not sent, status {status}.\n",
    };
}
